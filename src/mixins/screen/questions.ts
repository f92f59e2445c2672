import { shallowRef } from 'vue'
import { headlineOf, leadsToLogin, reasonOf } from './notices'

export interface Question {
  title?: string
  text: string
  yes?: string
  /** Null: there is nothing to decide. */
  no?: string | null
  /** A yes cannot be taken back. */
  isGrave?: boolean
}

/** The question on screen; `QuestionDialog` shows it. */
export const openQuestion = shallowRef<Question & { answer(isYes: boolean): void }>()

/** Asks for yes or no. Closing the question in another way, or leaving the screen, is a no. */
export function ask(question: Question): Promise<boolean> {
  openQuestion.value?.answer(false)
  return new Promise((resolve) => {
    openQuestion.value = {
      ...question,
      answer(isYes) {
        openQuestion.value = undefined
        resolve(isYes)
      },
    }
  })
}

/** An alert: it stays until it has been read. */
export async function tell(text: string, title?: string): Promise<void> {
  await ask({ title, text, yes: 'OK', no: null })
}

/** For the `failed` of a save that must not be overlooked: an alert in place of the notice. */
export async function tellFailure(error: unknown, whatDidNotHappen: string): Promise<void> {
  console.error(whatDidNotHappen, error)
  if (!leadsToLogin(error))
    await tell([headlineOf(error, whatDidNotHappen), reasonOf(error)].filter(Boolean).join('\n'))
}

/** The same; once it has been read, the screen is loaded anew: by then the line may be back. */
export const tellThenReload = (reload: () => unknown) => async (error: unknown, whatDidNotHappen: string) => {
  await tellFailure(error, whatDidNotHappen)
  await reload()
}
