import { useRouter } from 'vue-router'
import { findClassTree } from '@/api/school-records'
import { useSave } from '@/mixins/screen/loading'
import { notify } from '@/mixins/screen/notices'
import { openScreen } from '@/store/screens'

/** Opens the form for a new assignment, with a task chosen or without; a school without classes has nobody to give it to. */
export function useStartAssigning() {
  const router = useRouter()
  return useSave(
    async (assignment1?: string) => {
      const [school] = await findClassTree()
      return { assignment1, hasClasses: Boolean(school?.children.length) }
    },
    'Could not start a new assignment. Please check your internet connection',
    {
      done({ assignment1, hasClasses }) {
        if (hasClasses) return openScreen('assignTask', { with: { assignment1 }, replace: true })
        notify('Please, first create school hierarchy and add students', 'negative')
        return router.push('/task-list')
      },
    },
  )
}
