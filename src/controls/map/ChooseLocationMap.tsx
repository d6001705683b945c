import { useState } from 'react'
import { translate, useLanguage } from '@/core/language'
import { lazyPart } from '@/core/ui'
import { isEmpty, placeIn } from '@/core/values'
import { fieldLabel } from '../field/FieldLabel'
import { commitField, usePlace } from '../field/place'
import type { ControlProps } from '../field/registry'
import { useFieldState, useFieldValue } from '../field/useField'
import { ValueBox } from '../input/ValueBox'
import type { Place } from './shapes'

const PlaceWindow = lazyPart(() => import('./PlaceWindow'))

/** A place, kept as latitude and longitude. */
export const ChooseLocationMap = ({ item, expressionControl }: ControlProps) => {
  useLanguage()
  const place = usePlace()
  const state = useFieldState(item)
  const value = useFieldValue(item)
  const [open, setOpen] = useState(false)
  const stored = placeIn(value)
  const label = fieldLabel(item) || translate('chooseOnMap')
  const choose = ({ latitude, longitude }: Place) => {
    setOpen(false)
    // To confirm the place that is there is a choice, too. It stays as it is written.
    const isStored = latitude === stored?.latitude && longitude === stored.longitude
    void commitField(place, item, isStored ? value : `${latitude}|${longitude}`)
  }
  return (
    <>
      <ValueBox
        item={item}
        // Where nothing can be chosen, the map can still be looked at.
        state={{ ...state, editable: state.editable || !!stored }}
        value={isEmpty(value) ? undefined : String(value).replace('|', ', ')}
        placeholder={translate(item.placeholdername) || translate('chooseOnMap')}
        icon="map-marker-alt"
        expressionControl={expressionControl}
        open={open}
        onPress={() => setOpen(true)}
      />
      {open && (state.editable || stored) ? (
        <PlaceWindow
          label={label}
          stored={stored}
          onChoose={state.editable ? choose : undefined}
          onClose={() => setOpen(false)}
        />
      ) : null}
    </>
  )
}
