/*
 * Provides the strip that picks a template and the caption above a case. The strip holds no choice
 * of its own: the parent passes chosen and gets the pressed name back through onChoose, so nothing
 * changes until it passes a new value.
 */
import { ScrollView, StyleSheet } from 'react-native'
import { Choice } from '@/controls/input'
import { Colors } from '@/core/config'
import { palette, radius, space, Txt, textOn, useInSight } from '@/core/ui'

interface Props {
  /**
   * Names serve as React keys and as the values compared with chosen, so they must be unique.
   */
  names: string[]
  chosen: string
  onChoose: (name: string) => void
}

/** Which template the page shows. */
export const TemplateChoice = ({ names, chosen, onChoose }: Props) => {
  // The index of the chosen name is -1 when it is not in the list. Strip props go to the scroll
  // view and entry props to the choice with the same index, so both must follow the order of
  // names.
  const { strip, entry } = useInSight(names.indexOf(chosen))
  return (
    <ScrollView {...strip} style={styles.strip} contentContainerStyle={styles.names} role="radiogroup">
      {names.map((name, index) => (
        <Choice
          key={name}
          role="radio"
          on={name === chosen}
          style={[styles.name, name === chosen && { backgroundColor: Colors.DEFAULT_COLOR }]}
          onPress={() => onChoose(name)}
          {...entry(index)}
        >
          <Txt kind="small" style={name === chosen && { color: textOn(Colors.DEFAULT_COLOR) }}>
            {name}
          </Txt>
        </Choice>
      ))}
    </ScrollView>
  )
}

export const CaseTitle = ({ text }: { text: string }) => (
  <Txt kind="small" style={styles.title}>
    {text}
  </Txt>
)

const styles = StyleSheet.create({
  strip: { flexGrow: 0, backgroundColor: palette.card },
  names: { padding: space.s },
  name: { minHeight: 32, justifyContent: 'center', paddingHorizontal: space.s, borderRadius: radius.round },
  // Readable on the ground of any template.
  title: {
    alignSelf: 'flex-start',
    paddingHorizontal: space.s,
    color: palette.danger,
    backgroundColor: palette.card,
  },
})
