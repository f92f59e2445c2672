import { ref } from 'vue'
import { getAllStandards } from '@/api/school-records'
import { useLoad } from '@/mixins/screen/loading'
import { ask } from '@/mixins/screen/questions'
import { openScreen, screenParameters } from '@/store/screens'

/** The classes of the school and the one that is worked on: at first, the first. */
export function useFromClass() {
  const fromClass = ref<string>()
  const classes = useLoad(getAllStandards, 'Could not load the classes', {
    done: ([first]) => void (fromClass.value = first?.value),
  })
  return { classes, fromClass }
}

/** The way out of a screen that a list of users has opened. Without that list, it is the dashboard. */
export function backToUsers(screen: 'promotelearners' | 'assignTrainerToClass' | 'assignLearnerToParent') {
  const tile = screenParameters(screen)
  return tile ? () => openScreen('users', { replace: true, with: tile }) : '/dashboard'
}

export const confirm = (text: string) => ask({ title: 'Confirmation', text, yes: 'yes', no: 'no' })
