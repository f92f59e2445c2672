import type { Task } from '@records/work/task'
import { platform } from '@/api/platform'
import { notify } from '@/mixins/screen/notices'
import { useSession } from '@/store/session'

// What the forms of tasks and of assignments share.

/** Seconds that a task or an assignment may take. */
export const TIME_LIMIT = 3600

/** What keeps a form from being saved. */
export type Fault = readonly [title: string, detail?: string]

export function errorNotify([title, caption]: Fault): void {
  notify(title, 'negative', { caption, position: 'bottom', timeout: 2000 })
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
