/*
 * Measures dashboards behind a year of records in three ways: how fast one fills in a browser, how
 * fast many learners get their data while a class submits, and how much processor time open ones
 * cost the server. Only the first uses a page; the other two make the calls directly over
 * signed-in connections, which each test closes at its end.
 */
import { signedInCalls } from '../e2e/site-calls'
import { costOfDashboards } from './open-dashboards'
import { found } from './results'
import { percentile, timed } from './timing'
import { type Person, signInClass } from './year/class'
import { CLASS_SIZE } from './year/fill-year'
import { expect, test } from './year/year'

/**
 * Signs in a run of numbered accounts at once: a count of 3 from 61 on gives pupil61, pupil62 and
 * pupil63.
 */
const numbered = (server: string, name: string, count: number, first = 1) =>
  Promise.all(Array.from({ length: count }, (_, n) => signedInCalls(server, `${name}${first + n}`)))

// The first chart of an in-charge stands below 720 pixels.
test.use({ viewport: { width: 1280, height: 800 } })

/** So many charts are in sight. */
for (const [name, numberOfCharts] of Object.entries({ incharge: 1, teacher1: 1, pupil1: 0 })) {
  test(`Behind a year of records, the dashboard of ${name}`, async ({ page, signIn }) => {
    const scripts: string[] = []
    // Listens before signing in, so that no request of the first visit is missed.
    page.on('request', (request) => scripts.push(request.url()))
    await signIn(name)
    // Runs inside the page, where variables of the test do not exist; the number of charts is
    // therefore handed over as an argument. With 0 charts neither a drawing nor `.ranked` is
    // waited for.
    const isFilled = (charts: number) =>
      document.querySelector('.counted') &&
      !document.querySelector('[aria-busy=true]') &&
      document.querySelectorAll('figure svg').length >= charts &&
      (!charts || document.querySelector('.ranked'))
    const filled = () => page.waitForFunction(isFilled, numberOfCharts)
    const first = await timed(filled)

    const times = []
    while (times.length < 5) {
      await page.goto('/#/view-profile')
      // Once the navigation has left the document, the next wait cannot be met at once by the
      // dashboard of the round before.
      await page.getByRole('navigation').waitFor({ state: 'detached' })
      times.push(await timed(() => page.goto('/#/dashboard').then(filled)))
    }
    found(`filled in ${percentile(50, times).toFixed(0)} ms (aim: 1000), at the first visit in ${first.toFixed(0)} ms`)
    expect(percentile(50, times)).toBeLessThan(1000)
    // The chart library must be requested where charts are in sight, and must not be where there
    // are none.
    expect(scripts.some((address) => address.includes('echarts'))).toBe(numberOfCharts > 0)
  })
}

test('60 learners land on their dashboards while a class submits', async ({ server }) => {
  test.setTimeout(180_000)
  const { pupils, submitAll } = await signInClass(server)
  // Starts behind the first CLASS_SIZE pupils, so the numbers of those who land begin at
  // CLASS_SIZE + 1.
  const landing = await numbered(server, 'pupil', CLASS_SIZE, CLASS_SIZE + 1)
  const year = new Date().getFullYear()

  // The calls of one dashboard go out together, except that who is online is asked only after the
  // roles have arrived. The time of a landing is thus that of its slowest branch.
  const land = ({ call, uid: actor }: Person) =>
    Promise.all([
      call('find', 'user-profile', { user_uid: actor }),
      call('find', 'defs', { keyid: 'site_config' }),
      call('find', 'roles', { $select: ['uid', 'title'] }).then(() => call('find', 'who-is-online', {})),
      call('find', 'assignment', { isDeleted: false, expiries: { $gte: new Date() }, $limit: 0 }),
      call('find', 'user-logs', { verb: 'attemptAssignment', actor, $group: ['context', 'actor'], $limit: 0 }),
      call('find', 'user-logs', { type: 'sum_of_duration', actor }),
      ...[year, year + 1].map((year) => call('find', 'reports-all', { type: 'activityReport', actor, year })),
    ])
  // All learners land at once, and the 95th percentile stands for them: a few stragglers do not
  // decide, a slow group does.
  const landAll = async () => percentile(95, await Promise.all(landing.map((one) => timed(() => land(one)))))

  // Has to finish before the landing starts, as it is the measure for both figures that follow.
  const alone = await submitAll()
  const [landed, beside] = await Promise.all([landAll(), submitAll()])
  found(`filled in ${landed.toFixed(0)} ms; Submit takes ${beside.toFixed(0)} ms, and ${alone.toFixed(0)} ms alone`)
  expect(landed).toBeLessThan(10 * alone)
  for (const { close } of [...pupils, ...landing]) close()
})

test('200 open dashboards ask who is online', async ({ server, serverProcess }) => {
  test.setTimeout(180_000)
  // 180 learners and 20 teachers make the 200; the second group signs in after the first, which
  // spreads the load.
  const [learners, teachers] = [await numbered(server, 'pupil', 180), await numbered(server, 'teacher', 20)]
  const { percent } = await costOfDashboards(serverProcess.pid(), learners, teachers)
  found(`${percent.toFixed(1)} % of one core (aim: 10)`)
  expect(percent).toBeLessThan(10)
  for (const { close } of [...learners, ...teachers]) close()
})
