/*
 * Builds the record service for tasks from hooks that narrow a find, stamp the creator on a create
 * and guard what may change later. Both patch and createAgain end in changed, which refuses other
 * exercises once hasFixedExercises says that they are fixed.
 */
import { isDeepStrictEqual } from 'node:util'
import { Conflict, Forbidden } from '@feathersjs/errors'
import type { Task } from '@records/work/task'
import { isFamily } from '../access/caller'
import { recordService, type Values } from '../access/record-service'
import type { SiteServer } from '../access/site-server'
import { namesRecords } from '../access/well-formed'
import { tables } from '../database/tables'
import { hasFixedExercises } from './played-exercises'

export const tasks = (site: SiteServer) =>
  recordService<Task>(site, tables.tasks, {
    find(query, { caller }) {
      const plays = isFamily(caller)
      if (plays && !namesRecords(query.uid)) throw new Forbidden('Learners open the tasks of their assignments')
      return query
    },

    // The record may bring its own isDeleted, but created_by comes after the spread, so a creator
    // named by the client is overwritten.
    create: (record, { caller }) => ({ isDeleted: false, ...record, created_by: caller.uid }),

    async patch(changes, task, { caller }) {
      if (caller.kind === 'trainer' && task.created_by !== caller.uid) {
        throw new Forbidden('This task belongs to somebody else')
      }
      return changed(site, changes, task)
    },

    createAgain: (record, task) => changed(site, record, task),
  })

async function changed(site: SiteServer, changes: Values, task: Task): Promise<Values> {
  // A patch without data1, or with a deeply equal one, skips the query, so a title can still
  // change after learners have begun.
  const staysSame = changes.data1 === undefined || isDeepStrictEqual(changes.data1, task.data1)
  if (!staysSame && (await hasFixedExercises(site.database, task))) {
    throw new Conflict('Learners have begun with this task, so that its exercises stay')
  }
  return { ...changes, created_by: task.created_by }
}
