import { Type } from '@feathersjs/typebox'
import { storedPerSite } from './stored'

/** Says that something is gone for good: `uid` is the name of its table, a blank, and its key. */
export const Removal = Type.Object({ ...storedPerSite, uid: Type.String() })
