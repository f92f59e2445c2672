import type { SiteConfig } from '@records/school/site-config'
import { expect, test, vi } from 'vitest'
import { shallowRef } from 'vue'
import { schoolOfAlias } from './find-school'
import { followName } from './school-of-name'

vi.mock('@/api/server-client', () => ({}))
vi.mock('./find-school', async (original) => ({
  ...(await original<typeof import('./find-school')>()),
  schoolOfAlias: vi.fn<typeof schoolOfAlias>(),
}))
const lookUp = vi.mocked(schoolOfAlias)

const green = { schoolName: 'Green' } as SiteConfig
const blue = { schoolName: 'Blue' } as SiteConfig

test('looks a school up once, and again after another alias was typed', async () => {
  const school = shallowRef<SiteConfig | null>(null)
  const { setDefaultData, checkSchoolFun } = followName(school)
  lookUp.mockResolvedValue(green)

  await checkSchoolFun('anita@green')
  await checkSchoolFun('Anita@GREEN@x')
  expect(lookUp.mock.calls).toEqual([['GREEN']])

  setDefaultData('anita@gree')
  expect(school.value).toBeNull()
  setDefaultData('anita@green')
  await checkSchoolFun('anita@green')
  expect(school.value).toBe(green)

  await checkSchoolFun('anita')
  expect(school.value).toBeNull()
})

test('keeps the school of the last name when an earlier answer comes late', async () => {
  const school = shallowRef<SiteConfig | null>(null)
  const { checkSchoolFun } = followName(school)
  let answerLate = (_school: SiteConfig) => {}
  lookUp.mockReturnValueOnce(new Promise((resolve) => (answerLate = resolve))).mockResolvedValueOnce(blue)

  const late = checkSchoolFun('x@green')
  await checkSchoolFun('x@blue')
  answerLate(green)
  await late
  expect(school.value).toBe(blue)
})

test('looks again after a failure', async () => {
  const school = shallowRef<SiteConfig | null>(null)
  const { checkSchoolFun } = followName(school)
  lookUp.mockRejectedValueOnce(new Error('no connection')).mockResolvedValueOnce(green)

  await expect(checkSchoolFun('x@green')).rejects.toThrow('no connection')
  await checkSchoolFun('x@green')
  expect(school.value).toBe(green)
})
