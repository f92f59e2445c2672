import type { Task } from '@records/work/task'
import { platform } from '@/api/platform'
import { notify } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'

// What the forms of tasks and of assignments share.

/** Seconds that a task or an assignment may take. */
export const TIME_LIMIT = 3600

/** What keeps a form from being saved. Its field is the one that the template marks with this `data-field`. */
export type Fault = readonly [field: string, title: string, detail?: string]

export function errorNotify([field, title, caption]: Fault): void {
  notify(title, 'negative', { caption, position: 'bottom', timeout: 2000 })
  showField(field)
}

/** Brings a field into sight, and the cursor into a text: another field would open its list or its calendar. */
function showField(field: string): void {
  const element = document.querySelector<HTMLElement>(`[data-field="${field}"]`)
  element?.scrollIntoView({ block: 'center' })
  if (!element?.matches('input[type="text"], [role="textbox"]')) return
  element.focus()
  // A field for one digit takes another only in its place.
  if (element instanceof HTMLInputElement) element.select()
}

/** The kinds of tasks that this person makes and gives, on this device. */
export function taskOptions(): { value: Task['tasktype']; label: string }[] {
  const hasLibrary = useSession().userLoggedInfo?.userPermission.includes('library')
  return [
    { value: 'assets', label: 'Group of Assets' },
    ...(platform.isMobileApp ? [] : [{ value: 'media', label: 'Multi-Media' } as const]),
    ...(hasLibrary ? [{ value: 'library', label: 'Library' } as const] : []),
  ]
}
