import { useMemo } from 'react'
import { StyleSheet, View } from 'react-native'
import { openFiles } from '@/controls/abilities'
import { FilePicture } from '@/controls/display'
import { PlaceContext, useFieldState, usePlace } from '@/controls/field'
import { Choice, RenderInput, TickBox } from '@/controls/input'
import { Colors } from '@/core/config'
import { CustomAlert } from '@/core/dialogs'
import { pictureSource } from '@/core/files'
import { translate, useLanguage } from '@/core/language'
import { heightPixel } from '@/core/sizes'
import type { Dict, FieldMeta } from '@/core/types'
import { Icon, keptValue, Press, palette, radius, solid, space, Txt, touch } from '@/core/ui'
import { isEmpty, isYes, recordsIn } from '@/core/values'
import { giveAnswer, isFinished, type Question, questionsOf } from '../../exam'
import { rowPlace } from '../../places'
import { groupPath } from '../../rowGroup'
import { saveButton } from '../../save/pipeline'
import { type FormSession, formOf } from '../../session'
import type { DetailRow } from '../../types'
import { useGroupRows } from '../../useGroupRows'
import { pageGutter } from '../FormPage'
import { Pager } from '../Pager'

const right = '#39E0CF'
const wrong = '#F67162'

/** After an exam the server says which answers were right, and whether the user was: the colour of an answer's edge. */
const resultOf = ({ zow, boglosonbdl, iscorrect }: DetailRow): typeof right | typeof wrong | undefined => {
  if (!isYes(zow)) return isYes(boglosonbdl) ? wrong : undefined
  return isYes(boglosonbdl) && !isYes(iscorrect) ? wrong : right
}

interface PhotoProps {
  path: unknown
  onPress: () => void
}

const Photo = ({ path, onPress }: PhotoProps) => (
  <Press label={translate('picture')} style={styles.photo} onPress={onPress}>
    <FilePicture source={pictureSource(path)} resizeMode="contain" style={styles.picture} />
  </Press>
)

interface AnswerProps {
  form: FormSession
  group: FieldMeta
  row: DetailRow
  /** What the question is: all its answers are alike. */
  first: DetailRow
  locked: boolean
}

const TypedAnswer = ({ form, group, row, locked }: AnswerProps) => {
  const place = useMemo(
    () => ({
      ...rowPlace(form, group, row),
      countsTyping: () => true,
      commit: async (_: FieldMeta, { description }: Dict) => giveAnswer(form, group, row.rowsIndex!, description),
    }),
    [form, group, row],
  )
  const field = useMemo(
    () => ({
      id: 'description',
      paramrealpath: `${groupPath(group)}.description`,
      datatype: 'description',
      placeholdername: 'Хариулт',
      editable: !locked,
    }),
    [group, locked],
  )
  return (
    <PlaceContext.Provider value={place}>
      <RenderInput item={field} />
    </PlaceContext.Provider>
  )
}

const ChosenAnswer = ({ form, group, row, first, locked }: AnswerProps) => {
  const isOneOfSeveral = isYes(first.ismulti)
  const on = isYes(row.iscorrect)
  const result = resultOf(row)
  const accent = isYes(row.boglosonbdl) ? (on ? right : wrong) : on ? solid(Colors.DEFAULT_COLOR) : undefined
  return (
    <Choice
      role={isOneOfSeveral ? 'checkbox' : 'radio'}
      on={on}
      locked={locked}
      testID={`${groupPath(group)}.${row.rowsIndex}`}
      style={styles.choice}
      onPress={() => giveAnswer(form, group, row.rowsIndex!)}
    >
      <TickBox on={on} round={!isOneOfSeveral} style={accent && { borderColor: accent }} />
      <View style={styles.answer}>
        <Txt>{row.answername}</Txt>
        {result && isYes(row.zow) ? <Txt kind="small">{translate('rightAnswer')}</Txt> : null}
      </View>
      {result ? (
        <Icon
          name={isYes(row.zow) ? 'check' : 'times'}
          size={16}
          color={result === right ? palette.success : palette.danger}
        />
      ) : null}
    </Choice>
  )
}

interface PageProps extends Omit<AnswerProps, 'row' | 'first'> {
  question: Question
}

const QuestionPage = ({ question: { answers }, ...rest }: PageProps) => {
  const place = usePlace()
  const [first] = answers
  const photos = recordsIn(first.question_attach_files)
  const Answer = isYes(first.isdescription) ? TypedAnswer : ChosenAnswer
  return (
    <View style={styles.page}>
      <Txt kind="heading" role="heading">
        {first.questionname}
      </Txt>
      {isEmpty(first.subdesc) ? null : <Txt style={styles.more}>{first.subdesc}</Txt>}
      {photos.length ? (
        <View style={styles.photos}>
          {photos.map((photo, index) => (
            <View key={index} style={styles.photoPlace}>
              <Photo path={photo.physicalpath} onPress={() => void openFiles(place, photos, photo)} />
            </View>
          ))}
        </View>
      ) : null}
      <View role={isYes(first.ismulti) || isYes(first.isdescription) ? undefined : 'radiogroup'} style={styles.answers}>
        {answers.map((row) => {
          const result = resultOf(row)
          return (
            <View key={row.rowsIndex} style={[styles.card, !!result && { borderColor: result }]}>
              {isEmpty(row.attachmentfile) ? null : (
                <Photo
                  path={row.attachmentfile}
                  onPress={() => void openFiles(place, [], { physicalpath: row.attachmentfile })}
                />
              )}
              <Answer {...rest} row={row} first={first} />
            </View>
          )
        })}
      </View>
    </View>
  )
}

/** The rows of a group as an exam: one question a page. With the last one the form is saved. */
export const SlideRows = ({ group }: { group: FieldMeta }) => {
  useLanguage()
  const form = formOf(usePlace().config())
  const { editable } = useFieldState(group)
  const rows = useGroupRows(group)
  const questions = useMemo(() => questionsOf(rows), [rows])
  const page = keptValue(form.config, `page ${groupPath(group)}`, 0)
  const finish = () => {
    if (!isFinished(form, questions)) {
      CustomAlert.show({ messageTitle: 'warning', message: 'answerAll' })
      return
    }
    CustomAlert.show({
      type: 'dialog',
      messageTitle: '',
      message: 'finishNow',
      iconName: 'ios-alert-circle-outline',
      handler: () => {
        CustomAlert.hide()
        void saveButton(form)
      },
    })
  }
  return (
    <Pager
      count={questions.length}
      first={page.now()}
      onPage={page.set}
      inOrder
      draw={(index) => <QuestionPage form={form} group={group} question={questions[index]} locked={!editable} />}
      end={form.config.actiontype === 'view' ? undefined : { title: translate('end'), onPress: finish }}
    />
  )
}

const styles = StyleSheet.create({
  page: { paddingHorizontal: pageGutter, paddingTop: space.l, gap: space.m },
  more: { color: palette.soft },
  photos: { flexDirection: 'row', flexWrap: 'wrap' },
  photoPlace: { width: '50%' },
  photo: { height: heightPixel(156), padding: space.xs },
  picture: { width: '100%', height: '100%' },
  answers: { gap: space.s },
  card: { borderWidth: 1, borderColor: palette.line, borderRadius: radius.m, backgroundColor: palette.card },
  choice: {
    minHeight: touch + space.s,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    paddingVertical: space.s,
  },
  answer: { flex: 1 },
})
