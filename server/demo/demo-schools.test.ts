/*
 * Starts a server with the demo schools, once hosted and once not, and signs in as one account
 * after another to compare the permissions of the session with the menu of that role. With the
 * same sessions it checks that products load and are given to classes, then asks the database for
 * homework dated too early. A second test needs no server and searches the course for the assets.
 */
import type { ProductToClass } from '@records/school/def-record'
import { expect, test, vi } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { sql } from '../database/sql'
import { demoAssets } from './assets/all'
import { demoProduct } from './course'

const manager =
  'configureInstitute enumeration assignProduct manageUser course library task evaluateAssignment assignment ' +
  'assignmentReport teacherReport learnerReport'
/**
 * The three words are cut as one piece, so they must stay together and in this order in manager,
 * or trainer would keep them.
 */
const trainer = manager.replace('configureInstitute enumeration assignProduct ', '')
const learner = 'course library assignment assignmentReport'

const own = {
  'incharge@green': manager,
  'trainer1@green': trainer,
  'trainer2@green': trainer,
  'staff1@green': 'manageUser course library assignmentReport',
  'learner1@green': learner,
  'learner12@green': learner,
}
const hosted = {
  ...own,
  'admin@green': manager,
  'parent1@green': 'assignmentReport',
  'incharge@blue': manager,
  'learner1@blue': learner,
}

test.each([
  [false, own],
  [true, hosted],
])('demo schools have a menu for each role, and homework of this term (hosted server: %s)', async (hosted, menus) => {
  // The first day of a school year.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-06-01T12:00:00Z') })
  // Only Date is faked, so timers still run during the start, and finally brings back the real
  // clock even if the start fails.
  const server = await startTestServer({ hosted }).finally(vi.useRealTimers)
  for (const [name, menu] of Object.entries(menus)) {
    const { session, service } = await server.signIn(name)
    expect(new Set(session.userPermission), name).toEqual(new Set(menu.split(' ')))
    const { productId, productVersion } = demoProduct
    expect(await service('load-product-json').find({ query: { productId, productVersion } })).toHaveLength(1)
    const [given] = (await service('defs').find({ query: { keyid: 'product_to_class' } })).data
    const areGiven = given.keydata.map(({ assignedClass }: ProductToClass) => Boolean(assignedClass?.length))
    expect(areGiven, 'both products').toEqual([true, true])
  }
  // Selects titles, so that a failure names the homework given before the first term began.
  const givenBefore = await server.database.rows(sql`
    SELECT title FROM assignment JOIN defs USING (site_uuid)
    WHERE keyid = 'academicTerm' AND commences < (keydata #>> '{0,start_date}')::timestamptz`)
  expect(givenBefore).toEqual([])
  await server.close()
})

test('every asset has its place in the course', () => {
  const tree = JSON.stringify(demoProduct.courseJson)
  expect(demoAssets.filter(({ asset_uid }) => !tree.includes(asset_uid)).map(({ asset_name }) => asset_name)).toEqual(
    [],
  )
})
