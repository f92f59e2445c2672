import { expect, test } from 'vitest'
import { startTestServer } from '../../tests/server/test-server'
import { demoAssets } from './assets/all'
import { demoProduct } from './course'

const manager =
  'configureInstitute enumeration assignProduct manageUser course library task evaluateAssignment assignment ' +
  'assignmentReport teacherReport learnerReport'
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
])('the people of the demo schools find the menu of their role (hosted server: %s)', async (hosted, menus) => {
  const server = await startTestServer({ hosted })
  for (const [name, menu] of Object.entries(menus)) {
    const { session, service } = await server.signIn(name)
    expect(new Set(session.userPermission), name).toEqual(new Set(menu.split(' ')))
    const { productId, productVersion } = demoProduct
    expect(await service('load-product-json').find({ query: { productId, productVersion } })).toHaveLength(1)
  }
  await server.close()
})

test('every asset has its place in the course', () => {
  const tree = JSON.stringify(demoProduct.courseJson)
  expect(demoAssets.filter(({ asset_uid }) => !tree.includes(asset_uid)).map(({ asset_name }) => asset_name)).toEqual(
    [],
  )
})
