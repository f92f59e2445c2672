import { useLoad } from '@/mixins/screen/loading'
import type { AssignmentForm } from './assignment-form'
import { findActiveLearners } from './find-learners'

/**
 * The learners of the ticked classes. Whoever is in none of them any more is unticked at once, whether the next list
 * comes or not; until it comes, nobody knows all who are ticked.
 */
export function useLearnerList(form: Pick<AssignmentForm, 'learners'>, divisions: () => string[], carried: string[]) {
  const divisionOf = new Map<string, string>()
  const untick = (isGone: (uid: string) => boolean) =>
    (form.learners = form.learners.filter((uid) => carried.includes(uid) || !isGone(uid)))

  return useLoad(
    () => {
      const belongs_to = divisions()
      untick((uid) => divisionOf.has(uid) && !belongs_to.includes(divisionOf.get(uid) ?? ''))
      return findActiveLearners({ belongs_to })
    },
    'Could not load the learners',
    {
      watch: () => divisions().join(),
      done(listed) {
        for (const { user_uid, belongs_to } of listed) divisionOf.set(user_uid, belongs_to)
        untick((uid) => !listed.some(({ user_uid }) => user_uid === uid))
      },
    },
  )
}
