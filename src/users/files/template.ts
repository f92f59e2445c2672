import type { ClassLabel } from '@records/school/class-hierarchy'
import { csvText } from '@/mixins/files'
import { isRole } from '@/store/who'
import { columnsOf } from './import-file'

/** The import file of a role, with made-up people to show how it is filled: for learners one in each class. */
export function templateText(role: string, classes: ClassLabel[]): string {
  return csvText([[...columnsOf(role)], ...sampleLines(role, classes).map((line) => line.split(','))])
}

function sampleLines(role: string, classes: ClassLabel[]): string[] {
  if (isRole(role, 'learner')) {
    return classes.map(({ label }, place) => {
      const name = `Rahul_${label.replace('->', '_')}`
      return `${1000 + place},Rahul,K,Joshi,Male,02,11,2009,10,11,2015,${place + 1},${label},${name},${name}`
    })
  }
  if (isRole(role, 'parent')) {
    return [
      'Manish,R,Verma,Male,06,11,1990,21,04,2022,manish,manish',
      'Sunita,M,Verma,Female,02,06,1990,21,04,2022,sunita,sunita',
    ]
  }
  return [
    'Vikram,S,Rao,Male,06,11,1990,11,12,2008,Vikram,Vikram,Maths',
    'Leela,P,Das,Female,02,06,1990,20,04,2022,Leela,Leela,English',
  ]
}
