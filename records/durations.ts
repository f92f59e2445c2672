// Milliseconds as text: rounded down, and the largest unit is never wrapped.

export const minutesAndSeconds = (ms: number | null | undefined) => clock([seconds(ms) / 60, seconds(ms) % 60])

export const hoursAndMinutes = (ms: number | null | undefined) => clock([seconds(ms) / 3600, (seconds(ms) / 60) % 60])

export const hoursMinutesSeconds = (ms: number | null | undefined) =>
  `${hoursAndMinutes(ms)}:${clock([seconds(ms) % 60])}`

const seconds = (ms: number | null | undefined) => (ms ?? 0) / 1000
const clock = (parts: number[]) => parts.map((part) => String(Math.floor(part)).padStart(2, '0')).join(':')
