/*
 * Feeds `dayGroups` a month of encoded log lines, readable and not, and checks the order of the
 * days, the name a group takes and how its entries are joined.
 */
import { expect, test } from 'vitest'
import { dayGroups } from './day-groups'

/**
 * Buffer writes the text as UTF-8 first; `btoa` would throw on the name in Devanagari.
 */
const line = (entry: object) => Buffer.from(`10:00 - info: ${JSON.stringify(entry)}`).toString('base64')
const service = (serviceName: string) => ({ time: '2024-03-02T10:00:00Z', serviceName })

test("a day's runs are one group under the last one's name, with what went one way only and without bad lines", () => {
  const first = line({ schoolName: 'Old name', success: { LocalToWeb: [service('users')], WebToLocal: [] } })
  const second = line({
    schoolName: 'सूर्योदय - info: School',
    success: { LocalToWeb: [service('tasks')] },
    error: { WebToLocal: [service('tasks')] },
  })
  // An object lists the keys 5 and 10 before '02', so the expected order needs a numeric sort.
  const log = { 10: [first], '02': [first, 'no Base64!', btoa('x - info: {'), second], 5: [btoa('x - info: null')] }

  const groups = dayGroups(log, 2024, 3)
  expect(groups.map(({ day }) => day)).toEqual([new Date(2024, 2, 2), new Date(2024, 2, 10)])
  expect(groups[0]).toMatchObject({
    schoolName: 'सूर्योदय - info: School',
    success: { LocalToWeb: [service('users'), service('tasks')], WebToLocal: [] },
    error: { LocalToWeb: [], WebToLocal: [service('tasks')] },
  })
})
