/*
 * Extends the school's test with two fixtures: `play` gives exercises to a learner and opens them
 * at the first page, and `records` reads the logs of the attempts. The id of the test links them,
 * as it titles the assignment and later finds it again, so `play` has to run first. Each call
 * opens a connection as the in-charge and closes it after its last request.
 */
import type { PlayerDefaults } from '@records/work/assignment'
import type { AttemptLog } from '@records/work/user-log'
import type { DemoAsset } from '../../server/demo/assets/demo-asset'
import { giveHomework } from './homework'
import { expect, test as base } from './school'
import { signedInCalls } from './site-calls'

export { expect } from './school'

interface Player {
  /** A learner signs in and opens these exercises, given with these options. */
  play: (exercises: DemoAsset[], options?: Partial<PlayerDefaults>) => Promise<void>
  /** What the school has on record of them. */
  records: () => Promise<AttemptLog[]>
}

const OPTIONS: PlayerDefaults = {
  noofattempts: 3,
  showgotofunctionality: true,
  showattemptpopup: true,
  showpreviousbutton: true,
  showanswerfunctionality: true,
  showresetfunctionality: true,
  shufflefunctionality: false,
}

export const test = base.extend<Player>({
  play: ({ page, server, signIn }, use, { testId }) =>
    use(async (exercises, options) => {
      const teacher = await signedInCalls(server, 'incharge')
      // Options of the test win over the defaults: { noofattempts: 1 } changes the attempts and
      // leaves the other six as they are.
      const defaults = { defaults: { ...OPTIONS, ...options } }
      await giveHomework(teacher, 'learner1', exercises, { title: testId, defaults })
      teacher.close()

      await signIn('learner1')
      await page.getByRole('button', { name: 'Assignment' }).click()
      await page.getByRole('button', { name: testId }).click()
      await expect(page.getByText(`Page 1 of ${exercises.length}`)).toBeVisible()
    }),

  records: ({ server }, use, { testId }) =>
    use(async () => {
      const teacher = await signedInCalls(server, 'incharge')
      const assignments = await teacher.call('find', 'assignment', { title: testId })
      const target = assignments.data[0]?.uid
      const logs = await teacher.call('find', 'user-logs', { verb: 'attemptAssignment', target })
      teacher.close()
      return logs.data as unknown as AttemptLog[]
    }),
})
