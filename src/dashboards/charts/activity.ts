import { useRouter } from 'vue-router'
import { storage } from '@/store/storage'

/** The two calendar years of the academic year, which turns in May. */
export function academicYears(today = new Date()): [number, number] {
  const first = today.getFullYear() - (today.getMonth() < 4 ? 1 : 0)
  return [first, first + 1]
}

/** Opens the teacher report at a day of a calendar. */
export function useDayReport() {
  const router = useRouter()
  return (day: string) => {
    storage.set('detailedDate', day)
    return router.push('/teacherReport')
  }
}
