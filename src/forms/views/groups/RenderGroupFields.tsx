import { useContext } from 'react'
import { View } from 'react-native'
import { type ControlProps, fieldPath, usePlace, useWatched } from '@/controls/field'
import type { FieldMeta } from '@/core/types'
import { lazyPart } from '@/core/ui'
import { Pager } from '../Pager'
import { OpenGroupContext } from '../page'
import { GetTabs } from './GroupTabs'
import { ownGroups, presenterOf, shownGroups } from './groupsOf'
import { ProcessDtl } from './ProcessDtl'

const SlideRows = lazyPart(async () => ({ default: (await import('./Exam')).SlideRows }))

const useGroups = () => {
  const place = usePlace()
  const groups = () => shownGroups(place.config(), place.expression())
  useWatched(() => groups().map(fieldPath).join())
  return groups()
}

/** A group among all of the form's. */
const Group = ({ item }: { item: FieldMeta }) => (
  <ProcessDtl item={item} index={ownGroups(usePlace().config()).indexOf(item)} />
)

/** All groups of the form, one at a time. */
export const GetSliderRows = () => {
  const groups = useGroups()
  const paths = groups.map(fieldPath)
  // A script can hide the group where the carousel stands: it goes on elsewhere.
  const [open, setOpen] = useContext(OpenGroupContext)
  return (
    <Pager
      count={groups.length}
      paths={paths}
      first={Math.max(0, paths.indexOf(open ?? ''))}
      onPage={(page) => setOpen(paths[page])}
      draw={(page) => <Group item={groups[page]} />}
    />
  )
}

/** All groups of the form, one below the other. */
export const OnePageRows = () => (
  <View>
    {useGroups().map((group) => (
      <Group key={group.paramrealpath} item={group} />
    ))}
  </View>
)

/** A group field of the form: shows its group, or all of them, in the way that the form's template wants. */
export const RenderGroupFields = ({ item }: ControlProps) => {
  const config = usePlace().config()
  const presenter = useWatched((place) => presenterOf(item, config, place.expression()))
  if (presenter === 'carousel') return <GetSliderRows />
  if (presenter === 'exam') return <SlideRows group={item} />
  if (presenter === 'page') return <OnePageRows />
  if (presenter === 'tabs') return <GetTabs />
  return presenter ? <ProcessDtl item={item} /> : null
}
