import { isRole } from '@/store/who'
import type { Draft, Use } from './draft'

type Field = Exclude<
  keyof Draft,
  'name' | 'gender' | 'email' | 'phone' | 'defaultEmail' | 'defaultPhone' | 'emailNotificationFlags'
>

/** The fields beside name, gender and contacts: true can be changed, "fixed" is only shown. */
export type Fields = Partial<Record<Field, boolean | 'fixed'>>

/** `width` is the screen's: on a narrow one people change less of their own profile. */
export function fieldsOf(use: Use, role: string, hasLeft: boolean, width: number): Fields {
  const isLearner = isRole(role, 'learner')
  if (use === 'register') return { gr_no: isLearner, belongs_to: isLearner, birthday: true, joining_date: true }

  const always = { address: true, care_of: true, reason_of_leave: hasLeft }
  if (use === 'office') {
    const isEmployed = !isRole(role, 'learner', 'parent')
    const ofRole = { belongs_to: isLearner, designation: isEmployed, qualification: isEmployed }
    return {
      ...always,
      ...ofRole,
      avatar: true,
      gr_no: true,
      birthday: true,
      joining_date: true,
      leaving_date: hasLeft,
    }
  }

  const [isTrainer, isWide] = [isRole(role, 'trainer'), width >= 768]
  return {
    ...always,
    avatar: width >= 576,
    gr_no: (isTrainer || (isLearner && isWide)) && 'fixed',
    birthday: (isWide && isRole(role, 'incharge')) || 'fixed',
    joining_date: (isTrainer || !isWide) && 'fixed',
    leaving_date: hasLeft && !isWide && 'fixed',
    designation: isTrainer,
    qualification: isTrainer && isWide,
    answers: true,
  }
}
