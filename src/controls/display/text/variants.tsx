import { View } from 'react-native'
import { Colors } from '@/core/config'
import { translate } from '@/core/language'
import { Button, readable } from '@/core/ui'
import { isOn } from '@/core/values'
import { openLink } from '@/platform/links'
import { readField } from '../../field/place'
import { variantsOf } from '../../field/variants'
import { translated, wordsIn } from '../words'
import { besideDisc, caption, captioned, labelValue, onCard, onGradientTile, textIcon } from './captions'
import { currentDate, monthAndDay, yearAndMonth } from './dates'
import { onGradient, onTimeLine, textLine, title } from './lines'
import { clock, countDown, textOrAudio, weather } from './liveTexts'
import { type Layout, report, type TextParts } from './parts'
import { textStyles } from './textStyles'

const addresses: Record<string, (value: string) => string> = {
  'open-call': (value) => `tel:${value}`,
  'open-email': (value) => `mailto:${value}`,
  'open-web': (value) => (/^[a-z][a-z\d+.-]*:/i.test(value) ? value : `http://www.${value.replace(/^www\./i, '')}`),
}

/** Calls, writes to or visits the value, if the field may be pressed. */
const opening = ({ field, place }: TextParts) => {
  const address = isOn(field.pressable) && Object.hasOwn(addresses, field.onPress) && addresses[field.onPress]
  const value = readField(place, field)
  return address && value ? () => void openLink(address(String(value))) : undefined
}

const moreButton: Layout = (parts) => (
  <View style={textStyles.more}>
    {wordsIn(parts, translated(parts.text), {}, textStyles.moreText, { color: readable(Colors.DEFAULT_COLOR) })}
    <Button title={translate('more')} style={textStyles.moreButton} onPress={() => report(parts)} />
  </View>
)

export const plainLayout = textLine()

/** What each render type of a text looks like; any other is drawn as "text". */
export const textVariants = variantsOf<Layout>('RenderText', {
  text: plainLayout,
  touchableText: textLine({ pressable: true }),
  description: textLine({ base: textStyles.description, prefixed: true }),
  rowColorTimeLineText: textLine({ onRowColour: true, frame: onTimeLine }),
  gradientBackgroundText: textLine({ untranslated: true, frame: onGradient }),
  title,
  string: (parts) => (parts.field.jsonConfig?.type === 'timer' ? clock : captioned)(parts),
  cardText: caption({ label: 'stylelabel', value: 'valueStyle', frame: onCard }),
  gradientIconLabelText: caption({ label: 'labelstyle', value: 'style', untranslated: true, frame: onGradientTile }),
  iconLabel: caption({
    label: 'stylelabel',
    value: 'style',
    frame: (content, parts) =>
      besideDisc(
        <View style={[textStyles.besideDisc, parts.field.containerStyle]}>{content}</View>,
        parts,
        opening(parts),
      ),
  }),
  textIconLabel: caption({
    label: 'labelStyle',
    value: 'valueStyle',
    frame: (content, parts) =>
      besideDisc(<View style={[textStyles.besideDisc, parts.field.textContainerStyle]}>{content}</View>, parts),
  }),
  weather,
  countDown,
  textOrAudio,
  labelValue,
  textIcon,
  textMoreButton: moreButton,
  currentDateText: currentDate,
  datesplit: monthAndDay,
  yearMonthText: yearAndMonth,
})
