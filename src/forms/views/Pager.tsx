import { type ReactNode, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Colors } from '@/core/config'
import { translate, useLanguage } from '@/core/language'
import { Button, Press, palette, space, Txt } from '@/core/ui'
import { pageGutter } from './FormPage'

interface Props {
  count: number
  draw: (index: number) => ReactNode
  /** Where it starts, and who remembers where it is. */
  first?: number
  onPage?: (index: number) => void
  /** Its dots only say where one is. */
  inOrder?: boolean
  /** What the last page's button does, in place of leading on. */
  end?: { title: string; onPress: () => void }
}

/** One page at a time, with the way to the others. */
export const Pager = ({ count, draw, first = 0, onPage, inOrder, end }: Props) => {
  useLanguage()
  const [chosen, setChosen] = useState(first)
  // Rows may have gone since.
  const page = Math.max(0, Math.min(chosen, count - 1))
  if (!count) return null
  const turn = (index: number) => {
    setChosen(index)
    onPage?.(index)
  }
  const isLast = page === count - 1
  return (
    <View style={styles.pager}>
      <View key={page}>{draw(page)}</View>
      <Txt style={styles.counter}>{`${page + 1}/${count}`}</Txt>
      <View style={styles.dots}>
        {Array.from({ length: count }, (_, index) => {
          const look = [styles.dot, index === page && { backgroundColor: Colors.DEFAULT_COLOR }]
          if (inOrder) return <View key={index} style={look} />
          return (
            <Press
              key={index}
              label={`${index + 1}/${count}`}
              aria-current={index === page ? 'page' : undefined}
              hitSlop={10}
              style={look}
              onPress={() => turn(index)}
            />
          )
        })}
      </View>
      <View style={styles.buttons}>
        <Button
          kind="secondary"
          title={translate('prev')}
          disabled={page === 0}
          style={styles.button}
          onPress={() => turn(page - 1)}
        />
        <Button
          title={isLast && end ? end.title : translate('next')}
          disabled={isLast && !end}
          style={styles.button}
          onPress={() => (isLast ? end?.onPress() : turn(page + 1))}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  pager: { alignSelf: 'stretch', gap: space.m, paddingBottom: space.l },
  counter: { textAlign: 'center', color: palette.soft },
  dots: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.m, paddingHorizontal: space.l },
  dot: { width: 10, height: 10, borderRadius: 5, backgroundColor: '#C5CDD6' },
  buttons: { flexDirection: 'row', gap: space.m, paddingHorizontal: pageGutter },
  button: { flex: 1 },
})
