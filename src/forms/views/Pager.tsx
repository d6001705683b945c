import { type ReactNode, useContext, useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { PlaceContext } from '@/controls/field'
import { translate, useLanguage } from '@/core/language'
import { areCounted, Button, PageDots, palette, space, Txt, useRoom } from '@/core/ui'
import { onReveal } from '../missing'
import { formOf } from '../session'
import { pageGutter } from './FormPage'

interface Props {
  count: number
  draw: (index: number) => ReactNode
  /** Where it starts, and who remembers where it is. */
  first?: number
  onPage?: (index: number) => void
  /** Its dots only say where one is. */
  inOrder?: boolean
  /** Paths of what its pages hold: looking for one leads there. */
  paths?: string[]
  /** What the last page's button does, in place of leading on. */
  end?: { title: string; onPress: () => void }
}

/** One page at a time, with the way to the others. */
export const Pager = ({ count, draw, first = 0, onPage, inOrder, paths, end }: Props) => {
  useLanguage()
  const { width } = useRoom()
  const [open, setOpen] = useState({ index: first, path: paths?.[first] })
  const turn = (index: number) => setOpen({ index, path: paths?.[index] })
  // The rows of a list stand in no form.
  const place = useContext(PlaceContext)
  useEffect(() => {
    const ends = place && paths?.map((path, index) => onReveal(formOf(place.config()), path, () => turn(index)))
    return () => ends?.forEach((end) => void end())
  }, [paths?.join()])
  // Others may have come or gone before it, and itself, too.
  const found = open.path === undefined ? -1 : paths!.indexOf(open.path)
  const page = Math.max(0, Math.min(found < 0 ? open.index : found, count - 1))
  if (paths && paths[page] !== open.path) setOpen({ index: page, path: paths[page] })
  useEffect(() => onPage?.(page), [page, open.path])
  if (!count) return null
  const isLast = page === count - 1
  const room = width - 2 * pageGutter
  return (
    <View style={styles.pager}>
      <View key={paths?.[page] ?? page}>{draw(page)}</View>
      {areCounted(count, room) ? null : <Txt style={styles.counter}>{`${page + 1}/${count}`}</Txt>}
      <PageDots count={count} active={page} width={room} onPress={inOrder ? undefined : turn} />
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
  buttons: { flexDirection: 'row', gap: space.m, paddingHorizontal: pageGutter },
  button: { flex: 1 },
})
