import { useEffect, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { settings } from '@/core/config'
import { globValue } from '@/core/globValue'
import type { Dict, FieldMeta } from '@/core/types'
import { Icon, palette } from '@/core/ui'
import { colourIn } from '@/core/values'
import { Pic } from '@/platform/Pic'
import { readField } from '../../field/place'
import { StoredSound } from '../../media'
import { looksOf } from '../looks'
import { useSecondsUntil } from '../timers/useNow'
import { translated, words, wordsIn } from '../words'
import { captioned } from './captions'
import type { Layout, TextParts } from './parts'
import { textStyles } from './textStyles'

const readWeather = async (): Promise<Dict | undefined> => {
  const query = new URLSearchParams({ q: 'ulaanbaatar', key: settings.weatherKey })
  const answer = await fetch(`${settings.weatherUrl}/v1/current.json?${query}`)
  return answer.ok ? (await answer.json()).current : undefined
}
/** One question at a time, for all texts together. */
let asked: Promise<Dict | undefined> | undefined
/** When the weather that is known was read: after half an hour it is another. */
let readAt = 0

const WeatherText = ({ field }: TextParts) => {
  const [weather, setWeather] = useState<Dict | undefined>(globValue.weatherData)
  useEffect(() => {
    if (weather && Date.now() - readAt < 1_800_000) return
    let gone = false
    asked ??= readWeather()
      .catch(() => undefined)
      .finally(() => {
        asked = undefined
      })
    void asked.then((found) => {
      if (found) {
        globValue.weatherData = found
        readAt = Date.now()
      }
      if (found && !gone) setWeather(found)
    })
    return () => {
      gone = true
    }
  }, [])
  const picture = String(weather?.condition?.icon ?? '').replace(/^\/\//, 'https://')
  return (
    <View style={[styles.weather, field.containerStyle]}>
      <View style={styles.line}>
        <Icon name="map-marker-alt" size={14} color={palette.soft} style={field.iconStyle} />
        {words(translated(field.labelname), [textStyles.label, field.stylelabel])}
      </View>
      {weather?.temp_c === undefined ? null : (
        <View style={styles.line}>
          {words(`${weather.temp_c} °C`, [textStyles.value, field.style])}
          {picture.startsWith('https://') ? (
            <Pic alt={String(weather.condition?.text ?? '')} source={{ uri: picture }} style={styles.sun} />
          ) : null}
        </View>
      )}
    </View>
  )
}

const day = 86_400
const two = (value: number) => String(Math.floor(value)).padStart(2, '0')

/** The seconds of the day that a text such as "09:15:30 PM" shows. */
const shownSeconds = (text: string) => {
  const [, hours, minutes, seconds] = /(\d{1,9}):(\d{1,9}):(\d{1,9})/.exec(text) ?? []
  return hours === undefined ? undefined : Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)
}

/** A clock that goes on from the time that the field holds. */
const TextStringTimer = (parts: TextParts) => {
  const [start, setStart] = useState({ text: parts.text, at: Date.now() })
  const [now, setNow] = useState(start.at)
  if (start.text !== parts.text) setStart({ text: parts.text, at: now })
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [])
  const from = shownSeconds(start.text)
  if (from === undefined) return captioned(parts)
  const time = (((from + Math.round((now - start.at) / 1000)) % day) + day) % day
  return captioned({ ...parts, text: [time / 3600, (time / 60) % 60, time % 60].map(two).join(':') })
}

const TimerCountDown = ({ field, override }: TextParts) => {
  const [end] = useState(() => Date.now() + 560_000)
  const left = useSecondsUntil(end)
  const label = translated(field.labelname)
  return (
    <View style={field.containerStyle}>
      {label ? words(label, [textStyles.default, field.stylelabel, override]) : null}
      {words(`${Math.floor(left / 60)}:${left % 60}`, [textStyles.default, field.style, override])}
    </View>
  )
}

const messageParts = ({ style }: FieldMeta) => ({ text: [textStyles.default, style] })

const TextOrAudio = (parts: TextParts) => {
  const { field, place, record, text } = parts
  const value = String(readField(place, field) ?? text)
  const state = colourIn(record.wfmstatuscolor)
  const edge = state ? { borderLeftColor: state } : undefined
  return (
    <View style={field.containerStyle}>
      <View style={[textStyles.inLine, field.textContainerStyle, edge]}>
        {value.includes('storage/uploads') ? (
          <View style={styles.sound}>
            <StoredSound item={field} />
          </View>
        ) : (
          wordsIn(parts, text, {}, looksOf(field, messageParts).text)
        )}
      </View>
    </View>
  )
}

/** Texts that change while they are looked at. */
export const weather: Layout = (parts) => <WeatherText {...parts} />
export const clock: Layout = (parts) => <TextStringTimer {...parts} />
export const countDown: Layout = (parts) => <TimerCountDown {...parts} />
export const textOrAudio: Layout = (parts) => <TextOrAudio {...parts} />

const styles = StyleSheet.create({
  sound: { flex: 1 },
  weather: { marginTop: 5, gap: 4 },
  line: { flexDirection: 'row', alignItems: 'center', justifyContent: 'flex-end', gap: 6 },
  sun: { width: 24, height: 24 },
})
