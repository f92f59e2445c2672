/*
 * Serves a heatmap of one assignment in two steps: `get` tells which classes its learners are in,
 * and `find` gives one row of cells for each learner of a chosen class. Both take the learners
 * from `oneAssignment`, which is also given the caller, and look up their profiles with
 * `learnersOf`.
 */
import type { Id } from '@feathersjs/feathers'
import { type ClassLabel, classLabels } from '@records/school/class-hierarchy'
import type { ClassNode } from '@records/school/def-record'
import { fullName } from '@records/people/full-name'
import { type HeatmapRow, NOT_ATTEMPTED } from '@records/work/report-rows'
import type { Call } from '../access/caller'
import type { SiteServer } from '../access/site-server'
import { sql } from '../database/sql'
import { among, inDivision, learnersOf } from './people'
import { oneAssignment, percentsOf } from './results'

export const getHeatmapData = ({ database }: SiteServer) => ({
  /** The classes that an assignment's learners are in. */
  async get(uid: Id, { caller }: Call): Promise<{ classesList: ClassLabel[] }> {
    const { learners } = await oneAssignment(database, caller, uid)
    const divisions = new Set((await learnersOf(database, caller, [among(learners)])).map((one) => one.belongs_to))
    // The path leads to the children of the hierarchy's first child. Where it does not exist, SQL
    // gives NULL, and the list of classes is empty.
    const [school] = await database.rows<{ standards: ClassNode[] | null }>(sql`
      SELECT keydata #> '{children,0,children}' AS standards FROM defs
      WHERE site_uuid = ${caller.site_uuid} AND keyid = 'class_hierarchy'`)
    return { classesList: classLabels(school?.standards ?? []).filter(({ value }) => divisions.has(value)) }
  },

  /** What each learner of one of these classes scored in each exercise. */
  async find({ query, caller }: Call): Promise<{ finalData: HeatmapRow[] }> {
    const { assignments, learners } = await oneAssignment(database, caller, query.assignmentId)
    const classmates = await learnersOf(database, caller, [among(learners), inDivision(query.classId)])
    const rows = await percentsOf(database, { assignments, learners: classmates.map(({ uid }) => uid) })
    // Goes through the learners rather than the rows, so that one without a row still appears,
    // with empty `data`.
    const finalData = classmates.map(({ name, uid }) => {
      const { contexts = [], percents } = rows.find(({ learner }) => learner === uid) ?? {}
      // Exercises start at index 1 of `percents`, so the context at index 0 is Q1 and takes
      // `percents[1]`. A context without an `assetId` gets no cell but keeps its number: if the
      // second of three has none, the cells are Q1 and Q3. A score of 0 stays 0; only a missing
      // one becomes `NOT_ATTEMPTED`.
      const data = contexts.flatMap(({ taskID, assetId }, index) =>
        assetId ? { x: `Q${index + 1}`, y: percents?.[index + 1] ?? NOT_ATTEMPTED, extra: assetId, taskID } : [],
      )
      return { name: fullName(name), extra: uid, data }
    })
    return { finalData }
  },
})
