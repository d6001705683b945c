import type { Dict, ScreenConfig } from '@/core/types'
import { asList, isEmpty, isRecord, placeIn } from '@/core/values'
import { mediaAddress } from '../media/address'
import type { Marker, Region, Zone } from './shapes'

/** How much of the world maps show at first, in degrees. One screen's setting stays for the maps after it. */
export let latitudeDelta = 0.0017
export let longitudeDelta = 0.0017
const span = (wanted: unknown, former: number) =>
  Number(wanted) > 0 && Number(wanted) <= 180 ? Number(wanted) : former
export const noteSpans = ({ jsonConfig }: ScreenConfig) => {
  latitudeDelta = span(jsonConfig?.latitudeDelta, latitudeDelta)
  longitudeDelta = span(jsonConfig?.longitudeDelta, longitudeDelta)
}

const town = { latitude: 47.9213795, longitude: 106.9113953 }
export const regionAt = (place: { latitude: number; longitude: number } = town): Region => ({
  latitude: place.latitude,
  longitude: place.longitude,
  latitudeDelta,
  longitudeDelta,
})

/** Where a record lies; nothing where it does not say so, or lies at a zero. */
const placeOfRecord = (record: unknown) => {
  if (!isRecord(record)) return undefined
  const text = Array.isArray(record.coordinate) ? record.coordinate[0] : record.coordinate
  const place = placeIn(text)
  return place?.longitude ? place : undefined
}

export interface Marked {
  record: Dict
  marker: Marker
}

/** The records that can be marked, with their markers. */
export const markedRecords = (records: unknown[], nameOf: (record: Dict) => string): Marked[] =>
  records.flatMap((record) => {
    const place = placeOfRecord(record)
    if (!place) return []
    const { icon, icontext, coordinatename } = record as Dict
    const marker: Marker = { ...place, name: coordinatename ? String(coordinatename) : nameOf(record as Dict) }
    if (isAttendance(record as Dict)) marker.kind = 'attendance'
    if (!isEmpty(icon))
      Object.assign(marker, { icon: mediaAddress(icon), text: isEmpty(icontext) ? '' : String(icontext) })
    if (!isEmpty(coordinatename)) marker.bubble = String(coordinatename)
    return [{ record: record as Dict, marker }]
  })

/** All that stand at this one's place, such as parcels for one house: only the uppermost marker can be pressed. */
export const sharingPlace = (marked: Marked[], pressed?: Marked): Marked[] =>
  marked.filter(
    ({ marker: { latitude, longitude } }) =>
      latitude === pressed?.marker.latitude && longitude === pressed.marker.longitude,
  )

/** The user's attendance as a record among the others: it is marked at the first of its areas. */
export const attendanceRecord = (attendance: Dict | undefined): Dict[] =>
  isEmpty(attendance?.latlong) ? [] : [{ ...attendance, coordinate: asList(attendance!.latlong), attendance: true }]

/** Records of the server hold texts only. */
export const isAttendance = (record: Dict) => record.attendance === true

/** The areas where the device registers attendance. */
export const zonesOf = (attendance: Dict | undefined): Zone[] =>
  asList<string>(attendance?.latlong).flatMap((text) => {
    const place = placeIn(text)
    return place?.longitude ? [{ ...place, radius: Number(attendance!.radius) || 0 }] : []
  })
