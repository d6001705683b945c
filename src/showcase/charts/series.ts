import { lots } from './parts'

const hour = 3_600_000
const day = 24 * hour
const two = (value: number) => String(value).padStart(2, '0')

/** Every hour from 12 June, 2:00, to 18 October 2009, 8:00, without the year. */
export const hourlyTimeLabels = (): string[] => {
  const first = Date.UTC(2009, 5, 12, 2)
  return Array.from({ length: 3079 }, (_, at) => {
    const date = new Date(first + at * hour)
    return `${date.getUTCMonth() + 1}/${date.getUTCDate()} ${date.getUTCHours()}:00`
  })
}

const perDay = [
  116, 129, 135, 86, 73, 85, 73, 68, 92, 130, 245, 139, 115, 111, 309, 206, 137, 128, 85, 94, 71, 106, 84, 93, 85, 73,
  83, 125, 107, 82, 44, 72, 106, 107, 66, 91, 92, 113, 107, 131, 111, 64, 69, 88, 77, 83, 111, 57,
]
/** A date and a number for each day from 5 June 2000 on. */
export const dailySamplePairs: [string, number][] = perDay.map((value, at) => [
  new Date(Date.UTC(2000, 5, 5) + at * day).toISOString().slice(0, 10),
  value,
])

/** A walk that takes a step by lot each day, another one each time; it has one value more than dates. */
export const randomWalk = () => {
  let instant = new Date(2022, 9, 3).getTime()
  const randomWalkValues = [300 * Math.random()]
  const randomWalkDates: string[] = []
  for (let round = 1; round < 2000; round++) {
    const date = new Date((instant += day))
    randomWalkDates.push([date.getFullYear(), date.getMonth() + 1, date.getDate()].join('/'))
    randomWalkValues.push(Math.round(randomWalkValues[round - 1] + 20 * (Math.random() - 0.5)))
  }
  return { randomWalkDates, randomWalkValues }
}

/** What a river carries each hour, and the rain that makes it rise: 1,201 of the hours have some. */
export const riverAndRain = () => {
  const lot = lots(7)
  const dry = 1878
  const hours = 3079
  const rain = Array.from({ length: hours }, (_, at) => {
    const isWet = Math.floor(((at + 1) * (hours - dry)) / hours) > Math.floor((at * (hours - dry)) / hours)
    return isWet ? Math.max(0.001, Number((9.4 * lot() ** 6).toFixed(3))) : 0
  })
  let level = 20
  const flow = rain.map((fallen) => {
    level = Math.min(360, Math.max(0.4, level * 0.985 + fallen * 4))
    return Number(level.toFixed(2))
  })
  return { flow, rain }
}

/** Clock times 75 minutes apart. */
export const clockTimes = Array.from(
  { length: 20 },
  (_, at) => `${two(Math.floor((at * 75) / 60))}:${two((at * 75) % 60)}`,
)
