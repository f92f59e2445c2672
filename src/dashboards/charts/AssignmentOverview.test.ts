/*
 * Mounts the real component with a mocked service and chart, and reads the charted rows as text.
 */
import { expect, test, vi } from 'vitest'
import { createApp, h } from 'vue'
import AssignmentOverview from './AssignmentOverview.vue'

const data = [
  { title: 'Animals', attemptLearners: 2, totLearners: 3 },
  { title: 'For nobody', attemptLearners: 0, totLearners: 0 },
]
// Vitest hoists this mock above `data`, which works because `data` is read only when `find` runs.
vi.mock('@/api/server-client', () => ({ app: { service: () => ({ find: async () => ({ data }) }) } }))
vi.mock('vue-router', () => ({ useRouter() {} }))
vi.mock('@/components/charts/Chart.vue', () => ({
  // The first row is skipped, so only the rows of the assignments are compared.
  default: ({ values }: { values: string[][] }) => h('p', values.slice(1).join(' | ')),
}))

// 2 of 3 learners give 66.67; an assignment without learners must give 0.00 instead of a division
// by zero.
test('charts the share of the learners who have attempted each assignment', async () => {
  const holder = document.createElement('div')
  createApp(AssignmentOverview).mount(holder)
  // The rows arrive after mounting, hence the polling.
  await expect.poll(() => holder.textContent).toBe('Animals,66.67 | For nobody,0.00')
})
