import { demoCourses, demoLibrary, type Contents } from '../course'
import type { DemoAsset } from './demo-asset'

const assetsIn = (contents: Contents | DemoAsset[]): DemoAsset[] =>
  Array.isArray(contents) ? contents : Object.values(contents).flatMap(assetsIn)

/** Every asset of the demo school's product, in the order of its course. */
export const demoAssets = assetsIn(demoCourses)

/** The books of its library. */
export const demoBooks = assetsIn(demoLibrary)

/** What only a group names. */
export { trainMembers as demoMembers } from './pages/group-by-train'
