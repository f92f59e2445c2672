import type { BuiltInRole } from '@records/people/built-in-roles'
import type { ClassNode } from '@records/school/def-record'
import type { CustomerBranding } from '@records/school/site-config'
import type { UserProfile } from '@records/people/user-profile'

export interface DemoSchool {
  uuid: string
  /** In capitals. */
  alias: string
  name: string
  town: string
  /** File name of its crest. */
  logo: string
  branding: CustomerBranding
  /** Names of the standards with those of their divisions. */
  classes: Record<string, string[]>
  people: DemoPerson[]
}

/** Who signs in as "account@alias". */
export interface DemoPerson
  extends
    Pick<UserProfile, 'birthday' | 'gender'>,
    Partial<Pick<UserProfile, 'belongs_to' | 'class_assigned' | 'designation' | 'roll_no'>> {
  account: string
  role: BuiltInRole
  firstname: string
  lastname: string
  /** Accounts of a parent's children, who stand before the parent. */
  children?: string[]
}

const school = 'rbtn_school_0'

/** "IV", "B": the id of division B of standard IV. */
export const divisionId = (standard: string, division: string) => `${school}_${standard}_${division}`.toLowerCase()

export const classTree = ({ name, classes }: DemoSchool): ClassNode => ({
  id: school,
  value: name,
  header: 'root',
  isClass: false,
  enum: 'Roman Numerals',
  child_enum: 'q0tn6',
  children: Object.entries(classes).map(([standard, divisions]) => ({
    id: `${school}_${standard.toLowerCase()}`,
    value: standard,
    isClass: false,
    enum: 'Alphabet',
    child_enum: 'izwj3d',
    children: divisions.map((division) => ({
      id: divisionId(standard, division),
      value: division,
      isClass: true,
      child_enum: '',
      children: [],
    })),
  })),
})

type Learner = [account: string, firstname: string, lastname: string, gender: 'Male' | 'Female', birthday: string]

/** The learners of a division, in the order of their roll numbers. */
export const learners = (belongs_to: string, rows: Learner[]): DemoPerson[] =>
  rows.map(([account, firstname, lastname, gender, birthday], index) => ({
    account,
    role: 'learner',
    firstname,
    lastname,
    gender,
    birthday,
    belongs_to,
    roll_no: index + 1,
  }))
