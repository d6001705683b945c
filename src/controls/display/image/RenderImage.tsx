import { memo } from 'react'
import { View } from 'react-native'
import type { Dict, FieldMeta } from '@/core/types'
import { useFailed } from '@/core/ui'
import { isOn } from '@/core/values'
import { openFile } from '../../abilities/files'
import { stateEntry } from '../../field/fieldState'
import { ownField } from '../../field/ownField'
import { type FieldPlace, fieldTestID, readField, usePlace } from '../../field/place'
import type { ControlProps } from '../../field/registry'
import { useFieldState, useWatched } from '../../field/useField'
import { named } from '../named'
import { MultiFile } from './MultiFile'
import { type Picture, pictureOf } from './picture'
import { gradientHeader, imageVariants, otherwise } from './variants'

const gradientPicture = 'assets/core/image/image/loginheaderbg.png'
const isSet = (value: unknown) => value !== undefined && value !== null && value !== ''

/** A press on the picture: the field's own handling, another picture, or a closer look. */
const pressOf = (place: FieldPlace, field: FieldMeta, editable: boolean, { missing, address }: Picture) => {
  if (isSet(field.onPressImage)) return undefined
  // A script looks something up or leads on: that is for readers, too.
  if (place.kind !== 'listRow' && stateEntry(place, field, 'function')) return () => void place.commit(field, {})
  if (editable) {
    const taking = ({ 1: 'pick', 2: 'takePhoto' } as const)[String(field.chooseimage) as '1' | '2']
    // Where the picture is still to come, its place is pressed as well as the word beside it.
    const lacks = missing && field.rendertype === 'editImage'
    if ((taking || lacks) && place.file) return () => place.file!(field, taking ?? 'pick')
  }
  if (missing) return undefined
  return address || place.file || place.kind === 'listRow' ? () => void openFile(place, field) : undefined
}

interface Props extends ControlProps {
  editable?: boolean
  testID?: string
}

const Drawn = ({ item, editable = false, expressionControl, testID }: Props) => {
  const place = usePlace()
  const [failed, noteFailed] = useFailed(place.kind === 'listRow' ? place.record() : undefined)
  const value = readField(place, item)
  const picture = pictureOf(value, place, item, failed)
  // Where a template has a picture, or room for one, the rows of a form have it, too.
  const isPicture = place.kind === 'groupRow' && (item.datatype === 'image' || !!item.style?.height)
  const isList = isPicture || place.kind === 'listRow' || isOn(place.config().isDataView)
  const onGradient = value === gradientPicture || (picture.missing && item.errorimage === 'headerGradient')
  const layout = onGradient ? gradientHeader : (imageVariants.of(item.rendertype) ?? otherwise(isList))
  const drawn = layout({
    field: item,
    place,
    picture,
    editable,
    override: expressionControl,
    onFailed: () => picture.address && noteFailed(picture.address),
    onPress: pressOf(place, item, editable, picture),
  })
  return testID ? named(drawn, testID) : drawn
}

const Live = ({ item, expressionControl }: ControlProps) => {
  const { editable } = useFieldState(item)
  const place = usePlace()
  // Besides the value, the address of a file that was just picked: it shows before the server has it.
  useWatched(() => {
    const own: Dict = ownField(item, place)
    return {
      value: readField(place, item),
      name: readField(place, item, 'filename'),
      local: own[`${own.paramrealpath}local`],
    }
  })
  const testID = fieldTestID(place, item)
  const drawn = { item, editable, expressionControl }
  if (place.kind === 'groupRow') return <Drawn {...drawn} testID={testID} />
  return (
    // Backdrops fill the place that they are given.
    <View testID={testID} style={{ flexGrow: 1 }}>
      <Drawn {...drawn} />
    </View>
  )
}

/** A picture or file. The cells of a list watch nothing: its rows are drawn anew when they change. */
export const RenderImage = memo(({ item, expressionControl }: ControlProps) => {
  const place = usePlace()
  if (item.rendertype === 'multiFile') return <MultiFile item={item} />
  return place.kind === 'listRow' ? <Drawn item={item} /> : <Live item={item} expressionControl={expressionControl} />
})
