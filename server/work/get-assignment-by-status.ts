/*
 * Answers the lists of assignments, each row with its teacher's name, its kind and its length, and
 * for a learner the progress too. `find` picks the assignments that the caller may see, and
 * `listItems` joins tasks, names and attempts to them in memory. The tab of a learner's assignment
 * follows from this progress, so it can be filtered only after the join, whereas for others the
 * database does the paging.
 */
import type { Assignment } from '@records/work/assignment'
import { type AssignmentListItem, dayIsOver, progressOf, tabOf } from '@records/work/assignment-state'
import { type AttemptAt, contextsOf, latestAttempts, tasksInOrder } from '@records/work/attempts'
import { fullName } from '@records/people/full-name'
import type { Task } from '@records/work/task'
import type { UserProfile } from '@records/people/user-profile'
import type { Call, Caller } from '../access/caller'
import { inSchool, viewFor } from '../access/reach'
import type { Store } from '../access/site-server'
import { answerQuery } from '../database/client-queries'
import type { Database } from '../database/connection'
import { sql } from '../database/sql'
import { tables } from '../database/tables'

/**
 * The assignments as their lists show them: to a learner one whole tab (or "all"), which the list pages and searches by itself; to
 * everybody else the page asked for. An assignment asked for by its `uid` comes from whichever tab.
 */
export const getAssignmentByStatus = ({ database, settings }: Store) => ({
  async find({ query, caller }: Call) {
    const { filter_by = 'new', assignmentName, created_by, learners, uid, $sort, $skip, $limit } = query
    // Shared by both ways below; `isDeleted` is fixed here, so no caller can ask for deleted ones.
    const asked = { uid, title: assignmentName, created_by, learners, isDeleted: false, $sort }
    const view = viewFor(caller, tables.assignment)

    if (caller.kind !== 'learner') {
      const page = await answerQuery(database, tables.assignment, { ...asked, $skip, $limit }, view)
      // Only the rows are replaced; the total and the paging stay as the database gave them.
      return 'data' in page
        ? { ...page, data: await listItems(database, page.data as unknown as Assignment[], caller) }
        : page
    }
    // A limit of -1 brings all rows as a bare array, not a page. A limit here would cut the list
    // before the tabs are told apart.
    const given = (await answerQuery(
      database,
      tables.assignment,
      { ...asked, $limit: -1 },
      view,
    )) as unknown as Assignment[]
    // Whether the last day is over depends on the server's time zone, not on that of the learner's
    // device.
    const isOver = dayIsOver(settings.timeZone)
    const items = await listItems(database, given, caller)
    // A `uid` overrules the tab, as does "all".
    const data = items.filter((item) => uid || filter_by === 'all' || tabOf(item, isOver(item.expiries)) === filter_by)
    // Total and limit are both the number of rows, so that the list takes this for the one and
    // only page.
    return { total: data.length, limit: data.length, skip: 0, data }
  },
})

type Attempt = AttemptAt & { target: string; session_uid: string | null }

/** Three queries, however many assignments there are. To whom else one is given is no learner's business. */
export async function listItems(
  database: Database,
  given: Assignment[],
  caller: Caller,
): Promise<AssignmentListItem[]> {
  // Undefined for everybody but a learner, and this decides below whether attempts are read and
  // whose names are fetched.
  const learner = caller.kind === 'learner' ? caller : undefined
  const tasks = await database.rows<Pick<Task, 'uid' | 'tasktype' | 'data1'>>(sql`
    SELECT uid, tasktype, data1 FROM ${inSchool(caller, tables.tasks)}
    WHERE uid = ANY(${given.flatMap((assignment) => assignment.tasks.tasks)})`)
  // For a learner only the makers' names are read; for others also those of all learners, which
  // tell below who still has a profile.
  const people = await database.rows<Pick<UserProfile, 'user_uid' | 'name'>>(sql`
    SELECT user_uid, name FROM ${inSchool(caller, tables.user_profile)}
    WHERE user_uid = ANY(${given.flatMap(({ created_by, learners }) => [created_by, ...(learner ? [] : learners.learners)])})`)
  const names = new Map(people.map(({ user_uid, name }) => [user_uid, name]))
  const attempts =
    learner &&
    (await database.rows<Attempt>(sql`
      SELECT id, "createdAt", target, context_key AS context, session_uid FROM user_logs
      WHERE actor = ${learner.uid} AND verb = 'attemptAssignment'`))

  // One row for each assignment, in the order given, so the database's sorting survives.
  return given.map((assignment) => {
    const own = tasksInOrder(assignment, tasks)
    const contexts = contextsOf(own)
    // A learner without attempts gets an empty list, which still counts as true below, so the
    // progress is filled in. For others it is undefined, and those fields are left out.
    const made = attempts?.filter(({ target }) => target === assignment.uid)
    // What follows the spread replaces the stored fields of the same name. `attemptedAssets`
    // counts exercises, not attempts: with three exercises, one tried twice and one once, it is 2.
    return {
      ...assignment,
      // Whoever has been deleted for good is on no screen behind the list.
      learners: { learners: learner ? [learner.uid] : assignment.learners.learners.filter((uid) => names.has(uid)) },
      teachername: fullName(names.get(assignment.created_by)),
      tasktype: own[0]?.tasktype ?? 'assets',
      totalAssets: contexts.length,
      ...(made && {
        ...progressOf(contexts, made),
        attemptedAssets: latestAttempts(contexts, made).filter(Boolean).length,
      }),
    }
  })
}
