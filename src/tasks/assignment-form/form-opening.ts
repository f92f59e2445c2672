import { classIds } from '@records/school/class-hierarchy'
import { findOwnProducts, findSiteProducts } from '@/api/products'
import { findClassTree, findDefinition } from '@/api/school-records'
import { readAnew } from '@/api/record-forms'
import { app } from '@/api/server-client'
import { findTasks } from '@/api/tasks'
import type { ScreenParameters } from '@/store/screen-parameters'
import { formOf, newForm } from './assignment-form'
import { findActiveLearners } from './find-learners'

export type FormOpening = Awaited<ReturnType<typeof findFormOpening>>

/** All that the form starts with. It is drawn only then, so that nothing empties what has been loaded. */
export async function findFormOpening({ assignment: handed, assignment1 }: ScreenParameters['assignTask'] = {}) {
  const assignment = handed && (await readAnew(app.service('assignment'), handed))
  const former = assignment?.learners.learners ?? []
  const [products, given, classTree, tasks, active] = await Promise.all([
    assignment ? findSiteProducts() : findOwnProducts(),
    findDefinition('product_to_class'),
    findClassTree(),
    findTasks(assignment?.tasks.tasks ?? (assignment1 ? [assignment1] : [])),
    findActiveLearners({ user_uid: former }),
  ])
  const product_uid = tasks[0]?.product_uid
  // The teacher's classes may have lost it since the task was made.
  const offered = products.find(({ productId }) => productId === product_uid) ?? products[0]
  const classes = classIds(classTree)
  const listed = active.filter(({ belongs_to }) => classes.includes(belongs_to))
  return {
    assignment,
    form: assignment ? formOf(assignment, tasks) : newForm(tasks),
    products,
    productId: (assignment && product_uid) ?? offered?.productId ?? null,
    productToClass: given?.keydata,
    classTree,
    divisions: [...new Set(listed.map(({ belongs_to }) => belongs_to))],
    /** Learners who have left since: no list shows them, and they keep the assignment. */
    carried: former.filter((uid) => !listed.some(({ user_uid }) => user_uid === uid)),
  }
}
