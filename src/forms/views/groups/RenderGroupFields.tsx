import { View } from 'react-native'
import { type ControlProps, fieldPath, usePlace, useWatched } from '@/controls/field'
import { Pager } from '../Pager'
import { SlideRows } from './Exam'
import { GetTabs } from './GroupTabs'
import { ownGroups, presenterOf } from './groupsOf'
import { ProcessDtl } from './ProcessDtl'

const useGroups = () => ownGroups(usePlace().config())

/** All groups of the form, one at a time. */
export const GetSliderRows = () => {
  const groups = useGroups()
  return (
    <Pager
      count={groups.length}
      paths={groups.map(fieldPath)}
      draw={(index) => <ProcessDtl item={groups[index]} index={index} />}
    />
  )
}

/** All groups of the form, one below the other. */
export const OnePageRows = () => (
  <View>
    {useGroups().map((group, index) => (
      <ProcessDtl key={group.paramrealpath} item={group} index={index} />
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
