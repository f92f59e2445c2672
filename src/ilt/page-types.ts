import { late } from '@/components/screen/late'
import { nothingToSubmit } from '@/exercises/contract/contract'
import type { ExerciseType } from '@/exercises/contract/exercise-type'
import { fetchSlides } from './group/slides'

/** Instructor-led pages and their groups. They may show exercises, and so stand in a table above theirs. */
export const pageTypes: ExerciseType[] = [
  {
    code: 'ILT',
    rules: { ...nothingToSubmit, layout: 'page', offers: ['prev', 'refresh'] },
    component: late(() => import('./page/Iltview.vue')),
  },
  {
    code: 'GRP',
    rules: { ...nothingToSubmit, layout: 'group', prepare: fetchSlides },
    component: late(() => import('./group/Group.vue')),
  },
]
