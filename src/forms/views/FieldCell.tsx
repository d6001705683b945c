import { memo, useContext, useEffect, useId, useMemo, useRef, useState } from 'react'
import { type HostInstance, StyleSheet, View, type ViewStyle } from 'react-native'
import { ComplaintContext, Field, fieldLabel, fieldTestID, isShown, usePlace, useWatched } from '@/controls/field'
import { translate } from '@/core/language'
import type { FieldMeta } from '@/core/types'
import { Box, Guard, gutter, Icon, palette, radius, sharedStyle, space, Txt } from '@/core/ui'
import { isBlank, isOn } from '@/core/values'
import { complaintAt, onReveal } from '../missing'
import { formOf } from '../session'
import { transfersOf } from '../transfers'
import { cellWidth } from './formParts'
import { PageContext } from './page'
import { TransferLines } from './TransferLines'

/** What keeps a value from being saved. */
export const Complaint = ({ text, id, settled }: { text: string; id?: string; settled?: boolean }) => (
  <Box aria-hidden={settled} style={[styles.complaint, settled && styles.settled]}>
    <Icon name="exclamation-circle" size={13} color={palette.danger} style={styles.sign} />
    <Txt nativeID={id} kind="label" role={settled ? undefined : 'alert'} style={styles.complaintText}>
      {text}
    </Txt>
  </Box>
)

interface Props {
  field: FieldMeta
  /** Fields that no template places stand apart from each other. */
  spaced: boolean
  /** Begins at the top of its line, where the others end at its foot. */
  fromTop?: boolean
  /** Of a picture that lies behind the others: laid over its own look. */
  behind?: ViewStyle
}

/** A field in its place on the page, and what is the matter with it. */
export const FieldCell = memo(({ field, spaced, fromTop, behind }: Props) => {
  const place = usePlace()
  const page = useContext(PageContext)
  const cell = useRef<HostInstance>(null)
  const id = fieldTestID(place, field)
  const complaintId = useId()
  const isGroup = field.datatype === 'group'
  const { shown, complaint, sends } = useWatched((place) => {
    const form = formOf(place.config())
    return {
      shown: isShown(place, field),
      // Groups say it themselves, where their rows are.
      complaint: isGroup || !form.isRefused ? undefined : complaintAt(place, field),
      sends: !isGroup && transfersOf(form).isAt(id),
    }
  })
  // It goes when the user leaves the field, often to press something below: nothing may move under the finger.
  const last = useRef(complaint)
  last.current = complaint ?? last.current
  const isLacking = !!complaint
  const [isTyped, setTyped] = useState(false)
  const about = useMemo(() => (isLacking ? { id: complaintId, onTyped: setTyped } : undefined), [isLacking])
  // Tab bars and carousels lead to the groups that they hold.
  const isElsewhere = isGroup && (!isBlank(field.tabname) || isOn(place.config().widget?.isRowsSlide))
  const isHere = shown && !isElsewhere
  useEffect(
    () => (isHere ? onReveal(formOf(place.config()), id, () => page.reveal(cell.current, id)) : undefined),
    [isHere, id],
  )
  if (!shown) return null
  return (
    <View
      ref={cell}
      style={[
        spaced && styles.spaced,
        isGroup && styles.group,
        // As high as what lies on it.
        fromTop && !behind && styles.fromTop,
        sharedStyle({ width: `${cellWidth(field)}%` }),
        field.viewStyle,
        behind,
      ]}
    >
      <ComplaintContext.Provider value={about}>
        <Guard instead={() => <Complaint text={`${fieldLabel(field)}: ${translate('fieldBroken')}`} />}>
          <Field field={field} />
        </Guard>
      </ComplaintContext.Provider>
      {sends ? <TransferLines at={id} /> : null}
      {last.current ? (
        <View style={behind && styles.atItsEnd}>
          <Complaint id={complaintId} text={last.current} settled={!complaint || isTyped} />
        </View>
      ) : null}
    </View>
  )
})

const styles = StyleSheet.create({
  spaced: { paddingHorizontal: space.xs + 2 },
  // Side by side they end in one line, whatever room their names take.
  group: { alignSelf: 'flex-end' },
  fromTop: { alignSelf: 'flex-start' },
  // It may stand on a picture or a band.
  complaint: {
    flexDirection: 'row',
    gap: space.xs,
    marginTop: 2,
    paddingVertical: 2,
    paddingHorizontal: space.xs,
    marginHorizontal: -space.xs,
    borderRadius: radius.s,
    backgroundColor: 'rgba(255, 255, 255, 0.9)',
  },
  atItsEnd: { position: 'absolute', bottom: 0, left: gutter, right: gutter },
  settled: { opacity: 0 },
  sign: { marginTop: 2 },
  complaintText: { flex: 1, color: palette.danger },
})
