import { expect, type Locator, type Page } from '@playwright/test'
import type { AttemptOutcome } from '@records/work/user-log'
import type { DemoAsset } from '../../../server/demo/assets/demo-asset'
import { openScreen } from '../open-screen'

/** Opens a record of this exercise as a report does; answers the panel of its attempts. */
export async function openReview(page: Page, exercise: DemoAsset, outcome: AttemptOutcome): Promise<Locator> {
  const { userAnswer, teacherEval, comments, teacherRec } = outcome
  await openScreen(page, 'ex-content-page', {
    ExList: [exercise],
    pagefrom: 'Report',
    userAnswer,
    teacherEval: { teacherEval, comments, teacherRec },
    backdata: '/dashboard',
  })
  const panel = page.getByRole('region', { name: 'Review and Score' })
  await expect(panel).toBeVisible()
  return panel
}

/** The calls by which the page creates or changes something, as they are made. To be asked for before it is opened. */
export function writesOf(page: Page): string[] {
  const writes: string[] = []
  page.on('websocket', (socket) =>
    socket.on('framesent', ({ payload }) => {
      const [call] = /"(create|update|patch|remove)","[\w-]+"/.exec(String(payload)) ?? []
      if (call) writes.push(call)
    }),
  )
  return writes
}
