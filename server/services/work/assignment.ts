/*
 * Serves assignments through the generic record service, with hooks for reading, creating and
 * changing. Both kinds of writing take the same path: they demand a permission, fix who counts as
 * the author, and hand the record as it would then stand to check, which throws if it makes no
 * sense.
 */
import { BadRequest, Forbidden } from '@feathersjs/errors'
import type { Assignment } from '@records/assignment'
import { type Call, isPermitted } from '../../access/caller'
import { sql } from '../../database/sql'
import { tables } from '../../database/tables'
import type { SiteServer } from '../../site-server'
import { recordService, type Values } from '../record-service'

export const assignment = (site: SiteServer) => {
  async function demandPermission({ caller }: Call, title: string) {
    if (!(await isPermitted(site.database, caller, title))) throw new Forbidden('Your role may not do this')
  }

  return recordService<Assignment>(site, tables.assignment, {
    find(query, { caller }) {
      const works = caller.kind === 'learner' || caller.kind === 'parent'
      // A deleted assignment still explains the work done for it.
      return works && !query.uid ? { ...query, isDeleted: false } : query
    },

    async create(record, call) {
      await demandPermission(call, 'assignmentcreate')
      // isDeleted stands before the record as a mere default, while created_by stands after it and
      // cannot be sent.
      const complete = withoutEmptyDefaults({ isDeleted: false, ...record, created_by: call.caller.uid })
      await check(site, complete, call)
      return complete
    },

    async patch(sent, stored, call) {
      // Deleting a live assignment takes a permission of its own. Bringing back a deleted one
      // counts as an update.
      await demandPermission(call, sent.isDeleted && !stored.isDeleted ? 'deleteAssignment' : 'updateAssignment')
      const changes = withoutEmptyDefaults({ ...sent, created_by: stored.created_by })
      const learners = (changes.learners as Assignment['learners'] | undefined)?.learners ?? []
      // Learners are added but not taken away: stored [a, b] and sent [b, c] give [a, b, c]. If
      // none are sent, the stored ones stay.
      changes.learners = { learners: [...new Set([...stored.learners.learners, ...learners])] }
      // Checks the merged record, so that a new end alone is still compared with the stored
      // beginning.
      await check(site, { ...stored, ...changes }, call)
      return changes
    },
  })
}

/** No settings of its own are sent as "". */
const withoutEmptyDefaults = (record: Values): Values => ({
  ...record,
  ...('defaults' in record && { defaults: record.defaults || null }),
})

async function check({ database }: SiteServer, record: Values, { site_uuid }: Call): Promise<void> {
  const { tasks, learners, commences, expiries, isexam, estimated_time } = record as unknown as Assignment
  if (!learners?.learners?.length) throw new BadRequest('An assignment needs a learner')
  const kinds = await database.rows(sql`
    SELECT DISTINCT tasktype FROM tasks WHERE site_uuid = ${site_uuid} AND uid = ANY(${tasks?.tasks ?? []})`)
  // No row means that none of the tasks exists in this school, two rows mean mixed kinds; both are
  // refused.
  if (kinds.length !== 1) throw new BadRequest('An assignment needs tasks of one kind')

  const window = (Date.parse(expiries) - Date.parse(commences)) / 1000
  // Written as a negation because an unreadable date makes the window NaN, which a test for <= 0
  // would let through.
  if (!(window > 0)) throw new BadRequest('An assignment ends after it begins')
  // Both sides are in seconds. From 10:00 to 11:00 the window is 3600, so an exam may take 60 to
  // 3599.
  if (isexam && (estimated_time < 60 || estimated_time >= window)) {
    throw new BadRequest('An exam lasts a minute at least and fits between its begin and end')
  }
}
