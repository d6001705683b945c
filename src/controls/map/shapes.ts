/** What maps are told to show. It goes to a page of its own on phones, as plain texts and numbers. */
export interface Place {
  latitude: number
  longitude: number
}
export interface Region extends Place {
  latitudeDelta: number
  longitudeDelta: number
}
export interface Marker extends Place {
  /** What it stands for, when that is no record of the screen. */
  kind?: 'zone' | 'user' | 'attendance'
  /** Address of a picture in place of the pin, and a text below it. */
  icon?: string
  text?: string
  /** What a screen reader says. */
  name: string
  /** Shown above the marker once it was pressed. */
  bubble?: string
}
export interface Zone extends Place {
  /** Metres. */
  radius: number
}
export type MapType = 'standard' | 'satellite' | 'terrain'

export interface MapViewProps {
  markers: Marker[]
  zones?: Zone[]
  region: Region
  /** Where the region holds none of the markers, all of them are shown. */
  holdsMarkers?: boolean
  /** Another one stands for a new search: the map goes to what was found, where nothing of that is in sight. */
  topic?: string
  /** It is a part of a page that moves. */
  inPage?: boolean
  type?: MapType
  traffic?: boolean
  /** So far down the map comes out of the page's white. */
  fade?: number
  onMarker?: (index: number) => void
  onBubble?: (index: number) => void
  onPlace?: (latitude: number, longitude: number) => void
  /** The user has moved the map, and sees this now. */
  onSight?: (sight: Region) => void
}
