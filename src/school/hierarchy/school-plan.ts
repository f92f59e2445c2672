/*
 * Turns what was typed into a form about standards and divisions into the school's tree of
 * classes. The two fault functions answer with a message, or undefined if the input will do;
 * `namesFrom` then makes the names, and `setClassHierarchy` writes the finished plan into the
 * tree.
 */
import { childName } from '@records/school/class-hierarchy'
import type { ClassNode, Enumeration } from '@records/school/def-record'
import type { FirstLearners } from '@records/school/first-learners'
import { addChild, bind } from './tree-edits'

/** A standard as it is planned. Numbers are as they were typed. */
export interface PlannedStandard {
  name: ClassNode['value']
  divisions: { name: ClassNode['value']; learners: string }[]
}

/**
 * "12 classes" gives 12 and " 3" gives 3, while "", "-1" and "x3" give null.
 */
export const leadingNumber = (typed: string): number | null => (/^\s*\d/.test(typed) ? parseInt(typed, 10) : null)

function isUpTo(most: number, typed: string): boolean {
  // Input without a leading number becomes 0 and so fails the lower limit.
  const number = leadingNumber(typed) ?? 0
  return number >= 1 && number <= most
}

export function standardsFault(count: string, enumeration: Enumeration | undefined, start: string) {
  if (!count.trim()) return 'Please enter value'
  if (!isUpTo(12, count)) return 'No. of std value should be minimum 1 and maximum 12'
  if (!enumeration) return 'Please select Enumeration'
  if (!start.trim()) return 'Please enter value'
  return isUpTo(3, start) ? undefined : 'Standard start from value should be between 1 to 3'
}

export function divisionsFault(count: string) {
  // A blank text is 0 for `Number` too, so an empty field gets this message.
  if (Number(count) === 0) return 'Please Input Proper Value'
  return isUpTo(17, count) ? undefined : 'No. of Division value should be between 1 to 17'
}

export function namesFrom(enumeration: Enumeration | undefined, count: string, start = '1'): ClassNode['value'][] {
  // A count of "3" from a start of "2" names the places 2, 3 and 4; a count without a number gives
  // an empty list.
  const first = leadingNumber(start) ?? 1
  return Array.from({ length: leadingNumber(count) ?? 0 }, (_, place) => childName(first + place, enumeration))
}

/** Puts these standards in the place of all that the school had, and answers which learners its divisions need. */
export function setClassHierarchy(
  school: ClassNode,
  plan: PlannedStandard[],
  names: Record<'standards' | 'divisions', Enumeration | undefined>,
): Omit<FirstLearners, 'siteUid'>[] {
  // The old children must go first, because `addChild` takes the kind of a new child from the
  // first one present.
  school.children = []
  bind(school, names.standards)
  return plan.flatMap(({ name, divisions }) => {
    const standard = addChild(school, name, false)
    bind(standard, names.divisions)
    // The `classId` exists only once `addChild` has put the division into the tree, so building
    // this answer also completes the tree.
    return divisions.map((division) => ({
      studentId: `${name}${division.name}`,
      totalStudent: leadingNumber(division.learners),
      classId: addChild(standard, division.name, true).id,
    }))
  })
}
