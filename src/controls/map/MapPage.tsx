'use dom'

import type { DOMProps } from 'expo/dom'
import 'leaflet/dist/leaflet.css'
import * as L from 'leaflet'
import { useEffect, useRef } from 'react'
import { placesInSight } from '@/platform/mapSight'
import type { Marker, Region, Zone } from './shapes'

interface Props {
  markers: Marker[]
  zones: Zone[]
  region: Region
  holdsMarkers: boolean
  topic?: string
  inPage: boolean
  fade: number
  /** Addresses of the pictures that the map is made of, the lowest first. */
  tiles: string[]
  credit: string
  accent: string
  font: string
  words: { zoomIn: string; zoomOut: string }
  onMarker: (index: number) => Promise<void>
  onBubble: (index: number) => Promise<void>
  onPlace: (latitude: number, longitude: number) => Promise<void>
  onSight: (sight: Region) => Promise<void>
  /** Gives the picture at an address as one that the page can draw; without it the page asks by itself. */
  loadTile?: (address: string) => Promise<string>
  dom?: DOMProps
}

/** Seen where the map's own pictures do not come: distances can still be read. */
const ground =
  'linear-gradient(#dfe4ea 1px, transparent 1px) 0 0 / 64px 64px, linear-gradient(90deg, #dfe4ea 1px, transparent 1px) 0 0 / 64px 64px, #f3f5f8'

const picture = (width: number, height: number, shapes: string) =>
  `data:image/svg+xml,${encodeURIComponent(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${shapes}</svg>`,
  )}`
/** What a finger needs, around the pin too. */
const touch = 44
const pin = (color: string, sign: string) =>
  picture(
    touch,
    touch,
    `<g transform="translate(7 4)"><path d="M15 39C15 39 28 23 28 14A13 13 0 0 0 2 14C2 23 15 39 15 39Z" fill="${color}" stroke="#fff" stroke-width="2"/>${sign}</g>`,
  )
const dot = '<circle cx="15" cy="14" r="5" fill="#fff"/>'
const tick = '<path d="M9 14l4 4 8-8" fill="none" stroke="#fff" stroke-width="3"/>'
const here =
  '<circle cx="13" cy="13" r="12" fill="#1a73e8" opacity=".25"/><circle cx="13" cy="13" r="7" fill="#1a73e8" stroke="#fff" stroke-width="3"/>'

/** Many markers share one picture: that keeps a map with hundreds of them quick. */
const pinIcon = (kind: Marker['kind'], accent: string) =>
  kind === 'user'
    ? L.icon({ iconUrl: picture(26, 26, here), iconSize: [26, 26], iconAnchor: [13, 13], popupAnchor: [0, -10] })
    : L.icon({
        iconUrl: kind === 'zone' ? pin('#1B7F4D', tick) : pin(accent, dot),
        iconSize: [touch, touch],
        iconAnchor: [touch / 2, touch - 1],
        popupAnchor: [0, -34],
      })

/** Texts of records are set as texts, never as markup. */
const below = (text: string, font: string) => {
  const line = document.createElement('div')
  line.textContent = text
  line.style.cssText = `font: 600 12px ${font}, sans-serif; white-space: nowrap; text-align: center; text-shadow: 0 0 3px #fff, 0 0 3px #fff`
  return line
}

/** A marker with a picture of its own, and perhaps a text below it. */
const pictureIcon = ({ icon, text }: Marker, accent: string, font: string) => {
  const box = document.createElement('div')
  const image = document.createElement('img')
  image.src = icon!
  image.alt = ''
  image.style.cssText = 'width: 40px; height: 45px; object-fit: contain'
  // One that does not come leaves the pin.
  image.onerror = () => {
    image.onerror = null
    image.src = pin(accent, dot)
  }
  box.style.cssText = 'display: flex; flex-direction: column; align-items: center'
  box.append(image, ...(text ? [below(text, font)] : []))
  return L.divIcon({ className: '', html: box, iconSize: [40, 45], iconAnchor: [20, 45], popupAnchor: [0, -40] })
}

const boundsOf = ({ latitude, longitude, latitudeDelta, longitudeDelta }: Region) =>
  L.latLngBounds(
    [latitude - latitudeDelta / 2, longitude - longitudeDelta / 2],
    [latitude + latitudeDelta / 2, longitude + longitudeDelta / 2],
  )

/** The places of records, without those that stand beside them. */
const placesOf = (markers: Marker[]) =>
  markers.filter(({ kind }) => !kind).map(({ latitude, longitude }) => L.latLng(latitude, longitude))

const areElsewhere = (places: L.LatLng[], sight: L.LatLngBounds) =>
  places.length > 0 && !places.some((place) => sight.contains(place))

const sightOf = (map: L.Map) => {
  const bounds = map.getBounds()
  const { lat, lng } = bounds.getCenter()
  return {
    latitude: lat,
    longitude: lng,
    latitudeDelta: bounds.getNorth() - bounds.getSouth(),
    longitudeDelta: bounds.getEast() - bounds.getWest(),
  }
}

const tileLayer = (address: string, load: Props['loadTile']) => {
  const layer = L.tileLayer(address, { maxZoom: 19, className: 'map-tile' })
  const createTile = (place: L.Coords, done: L.DoneCallback) => {
    const picture = document.createElement('img')
    const fail = () => done(new Error('No picture'), picture)
    picture.alt = ''
    picture.onload = () => done(undefined, picture)
    picture.onerror = fail
    load?.(layer.getTileUrl(place)).then((source) => {
      picture.src = source
    }, fail)
    return picture
  }
  return load ? Object.assign(layer, { createTile }) : layer
}

/** A page of its own on phones, a part of the app's page in a browser. */
const MapPage = (props: Props) => {
  const { markers, zones, region, holdsMarkers, topic, fade, tiles, credit, accent, font, words } = props
  const box = useRef<HTMLDivElement>(null)
  const map = useRef<L.Map>(null)
  const latest = useRef(props)
  latest.current = props
  const moved = useRef(false)
  /** What moves the map now is not its user. */
  const isPlaced = useRef(false)
  /** The marker that was pressed or reached with the keyboard last: it stays, whatever else comes into sight. */
  const held = useRef<number>(undefined)

  const noteMove = () => {
    moved.current = true
  }
  const noteSight = () => {
    const own = map.current!
    if (moved.current && !isPlaced.current && own.getSize().x) void latest.current.onSight(sightOf(own))
  }

  const showRegion = () => {
    const wanted = boundsOf(region)
    const places = placesOf(markers)
    const isEmpty = holdsMarkers && areElsewhere(places, wanted)
    isPlaced.current = true
    map.current?.fitBounds(isEmpty ? L.latLngBounds(places).pad(0.1) : wanted, {
      animate: false,
      maxZoom: isEmpty ? 16 : 18,
    })
    isPlaced.current = false
  }

  useEffect(() => {
    const own = L.map(box.current!, {
      zoomControl: false,
      attributionControl: false,
      maxZoom: 19,
      minZoom: 3,
      // Within a page the wheel and a single finger move that.
      ...(props.inPage && { scrollWheelZoom: false, dragging: !L.Browser.mobile }),
    })
    map.current = own
    L.control.scale({ imperial: false, position: 'bottomleft' }).addTo(own)
    const zoom = L.control.zoom({ position: 'topleft', zoomInTitle: words.zoomIn, zoomOutTitle: words.zoomOut })
    for (const button of zoom.addTo(own).getContainer()!.querySelectorAll('a')) {
      button.style.cssText = `width: ${touch}px; height: ${touch}px; line-height: ${touch}px`
    }
    if (credit) L.control.attribution({ prefix: false }).addAttribution(below(credit, font).innerHTML).addTo(own)
    own.on('click', ({ latlng }) => {
      // Once around the world, the map shows the same place.
      const { lat, lng } = latlng.wrap()
      void latest.current.onPlace(lat, lng)
    })
    own.on('dragstart', noteMove)
    // Buttons and two fingers do this.
    own.on('zoomstart', () => isPlaced.current || noteMove())
    own.on('moveend', noteSight)
    if (!props.inPage) box.current!.addEventListener('wheel', noteMove, { passive: true })
    const resized = new ResizeObserver(() => own.invalidateSize())
    resized.observe(box.current!)
    return () => {
      resized.disconnect()
      // A zoom that is under way would end on a map that is gone.
      Object.assign(own, { _animatingZoom: false })
      own.remove()
    }
  }, [])

  useEffect(() => {
    const layers = tiles.map((address) => tileLayer(address, props.loadTile).addTo(map.current!))
    return () => {
      for (const layer of layers) layer.remove()
    }
  }, [tiles.join(' ')])

  useEffect(() => {
    moved.current = false
    showRegion()
  }, [JSON.stringify(region)])

  useEffect(() => {
    const own = map.current!
    const layer = L.layerGroup()
    held.current = undefined
    for (const { latitude, longitude, radius } of zones) {
      L.circle([latitude, longitude], { radius, color: '#fff', weight: 3, fillColor: '#000', fillOpacity: 0.2 })
        .on('click', ({ originalEvent }) => L.DomEvent.stopPropagation(originalEvent))
        .addTo(layer)
    }
    const usual = pinIcon(undefined, accent)
    const icons = { pin: usual, attendance: usual, zone: pinIcon('zone', accent), user: pinIcon('user', accent) }
    const draw = (index: number) => {
      const marker = markers[index]
      const drawn = L.marker([marker.latitude, marker.longitude], {
        icon: marker.icon ? pictureIcon(marker, accent, font) : icons[marker.kind ?? 'pin'],
        alt: marker.name,
        zIndexOffset: marker.kind === 'user' ? 1000 : 0,
      })
      drawn.on('add', () => {
        const element = drawn.getElement()!
        element.setAttribute('aria-label', marker.name)
        element.onfocus = () => {
          held.current = index
        }
      })
      const press = () => {
        noteMove()
        map.current?.panTo(drawn.getLatLng())
        void latest.current.onMarker(index)
      }
      drawn.on('click', press)
      drawn.on('keypress', ({ originalEvent }: L.LeafletKeyboardEvent) => originalEvent.key === 'Enter' && press())
      if (marker.bubble) {
        const text = document.createElement('button')
        text.textContent = marker.bubble
        text.style.cssText = `all: unset; cursor: pointer; min-height: ${touch}px; font: 600 14px ${font}, sans-serif`
        text.onclick = () => latest.current.onBubble(index)
        drawn.bindPopup(text, { closeButton: false, autoPan: false })
      }
      return drawn.addTo(layer)
    }
    const drawn = new Map<number, L.Marker>()
    const drawSight = () => {
      // A screen below another one has no size, and keeps what it shows.
      if (!own.getSize().x) return
      const wanted = new Set(placesInSight(markers, sightOf(own), held.current))
      for (const [index, marker] of drawn) {
        if (wanted.has(index)) continue
        layer.removeLayer(marker)
        drawn.delete(index)
      }
      for (const index of wanted) if (!drawn.has(index)) drawn.set(index, draw(index))
    }
    layer.addTo(own)
    // Markers come later than the map: as long as nobody has moved it, it follows them.
    if (holdsMarkers && !moved.current) showRegion()
    drawSight()
    own.on('moveend', drawSight)
    return () => {
      own.off('moveend', drawSight)
      layer.remove()
    }
  }, [JSON.stringify(markers), JSON.stringify(zones), accent])

  useEffect(() => {
    if (!holdsMarkers || !areElsewhere(placesOf(markers), map.current!.getBounds())) return
    // Who has moved the map and then searches would see none of what was found.
    moved.current = false
    showRegion()
  }, [topic])

  return (
    <div ref={box} style={{ position: 'absolute', inset: 0, zIndex: 0, background: ground }}>
      {/* Over the map and its markers, below its buttons. */}
      <div
        style={{
          position: 'absolute',
          top: 0,
          left: 0,
          right: 0,
          height: fade,
          zIndex: 750,
          pointerEvents: 'none',
          background: 'linear-gradient(#fff, rgba(242, 242, 242, 0))',
        }}
      />
    </div>
  )
}
export default MapPage
