/*
 * Tests the rules of the school tree: checking and building a plan, editing classes by hand,
 * swapping an enumeration, and what products and trainers then hold. The enumerations of a fresh
 * school are shared by the tests, while the tree is built anew in each test that needs one, since
 * the functions under test change it in place.
 */
import { classLabels } from '@records/school/class-hierarchy'
import type { ClassNode, ProductToClass } from '@records/school/def-record'
import { freshDefinitions } from '@records/school/fresh-school'
import { entryOf } from '@records/school/products-of-classes'
import { expect, test } from 'vitest'
import { divisionsFault, namesFrom, setClassHierarchy, standardsFault } from './hierarchy/school-plan'
import { addChildren, addNodeBranch, removeChild, setChildEnum } from './hierarchy/tree-edits'
import { classesAfter } from './links/trainer-classes'

const { enumeration } = freshDefinitions('School')
/**
 * Taken by position, so the order of the fresh definitions decides which enumeration each name
 * stands for.
 */
const [alphabet, roman, decimal] = enumeration
const newSchool = (): ClassNode => ({ id: 'school', value: 'School', isClass: false, child_enum: '', children: [] })
const labels = (school: ClassNode) => classLabels(school.children).map(({ label }) => label)

// Some rows have several fields wrong and expect only the first fault: "13" without an enumeration
// is told about the number, and "1" without one about the enumeration.
test.each([
  [standardsFault('12', roman, '3'), undefined],
  [standardsFault('', undefined, ''), 'Please enter value'],
  [standardsFault('13', undefined, ''), 'No. of std value should be minimum 1 and maximum 12'],
  [standardsFault('1', undefined, ''), 'Please select Enumeration'],
  [standardsFault('1', roman, '4'), 'Standard start from value should be between 1 to 3'],
  [divisionsFault('17'), undefined],
  [divisionsFault('0'), 'Please Input Proper Value'],
  [divisionsFault('-1'), 'No. of Division value should be between 1 to 17'],
])('a plan is checked in the order of its fields: %s', (fault, expected) => expect(fault).toBe(expected))

test('a plan numbers on past the end of its enumeration, and reads the number that a field begins with', () => {
  const school = newSchool()
  const divisions = [
    { name: 'A', learners: '12x' },
    { name: 'B', learners: '' },
  ]
  // Two standards from "10" on: "10" is still a name of the enumeration and stays a string, while
  // the next lies past its end and becomes the number 11.
  const plan = namesFrom(decimal, '2', '10').map((name) => ({ name, divisions }))
  const batch = setClassHierarchy(school, plan, { standards: decimal, divisions: alphabet })

  expect(school.children.map(({ value }) => value)).toEqual(['10', 11])
  // One entry for each division of each standard, so two times two. "12x" counts as 12 learners,
  // and an empty field gives null.
  expect(batch.map(({ studentId, totalStudent }) => `${studentId} ${totalStudent}`)).toEqual([
    '10A 12',
    '10B null',
    '11A 12',
    '11B null',
  ])
})

test('the first child decides the kind of all, and the last one takes the enumeration with it', () => {
  const school = newSchool()
  if (!alphabet) throw new Error('No alphabet')
  // Adding no children must not set the enumeration either.
  addChildren(school, alphabet, 0, true)
  expect(school.child_enum).toBe('')

  addChildren(school, alphabet, 1, true)
  addNodeBranch(school, enumeration)
  expect(labels(school)).toEqual(['A', 'B'])

  // The loop goes on over the array it began with. It reaches both children only because
  // `removeChild` gives the school a new array; taking "A" out in place would make the loop skip
  // "B".
  for (const child of school.children) removeChild(school, child)
  addNodeBranch(school, enumeration)
  addChildren(school, alphabet, 1, true)
  // The emptied school has no enumeration left, so the new branch is the number 1 and no class.
  // "A" is then added as a class, but follows its sibling and is none either.
  expect(school.children).toMatchObject([
    { value: 1, isClass: false },
    { value: 'A', isClass: false },
  ])
})

/**
 * The ids are made from the values, so the values given must differ.
 */
const schoolOf = (child_enum: string, ...values: ClassNode['value'][]): ClassNode => ({
  ...newSchool(),
  child_enum,
  children: values.map((value) => ({ id: `school_${value}`, value, isClass: true, child_enum: '', children: [] })),
})
const namesIn = ({ children }: ClassNode) => children.map(({ value }) => value)

// The next name follows the furthest sibling, wherever it stands: B, D, C gives E, and the gap in
// A, B, D is not filled. Past the end, numbers go on from the position: Z is the 26th, so 27
// follows. Without an enumeration, A and B count as two and give 3, but 2 and 3 give 4, one more
// than the highest.
test.each<[string, ClassNode['value'][], ClassNode['value']]>([
  ['Roman Numerals', ['III', 'IV', 'V'], 'VI'],
  ['Alphabet', ['A', 'B', 'D'], 'E'],
  ['Alphabet', ['B', 'D', 'C'], 'E'],
  ['Alphabet', [1, 2], 'A'],
  ['Alphabet', ['A', 'Z'], 27],
  ['Alphabet', ['Z', 27, 30], 31],
  ['Decimal', ['9', '10', 11], 12],
  ['Decimal', [1], '2'],
  ['', ['A', 'B'], 3],
  ['', [2, 3], 4],
])('under "%s", the class after %j is %s', (name, siblings, next) => {
  const school = schoolOf(enumeration.find((one) => one.name === name)?.id ?? '', ...siblings)
  addNodeBranch(school, enumeration)
  expect(namesIn(school)).toEqual([...siblings, next])
})

// A class whose name is still in the new list keeps it. Names that are gone get the unused new
// ones, in the order of the old list and not of the classes: Red becomes Pink and Blue becomes
// Azure, though Blue stands first. Where no unused name is left, the old one stays. A number takes
// the name at its position, if there is one: 3 becomes Green, 4 stays.
test.each<[string, string, ClassNode['value'][], ClassNode['value'][]]>([
  ['Red Blue Green', 'Red Blue Green Yellow', ['Red', 'Green'], ['Red', 'Green']],
  ['Red Blue Green', 'Red Green Azure', ['Red', 'Blue', 'Green'], ['Red', 'Azure', 'Green']],
  ['Red Blue Green', 'Blue', ['Red', 'Blue', 'Green'], ['Red', 'Blue', 'Green']],
  ['Red Blue Green', 'Green Pink Azure', ['Blue', 'Red', 'Green', 4], ['Azure', 'Pink', 'Green', 4]],
  ['Red Blue', 'Red Blue Green', ['Red', 3, 4], ['Red', 'Green', 4]],
  ['Red Green', 'Red Blue', ['Red', 'Blue', 'Green'], ['Red', 'Blue', 'Green']],
])('when "%s" becomes "%s", the classes %j are %j', (before, after, classes, expected) => {
  const school = schoolOf('colours', ...classes)
  const [first, second] = [before, after].map((names) => names.split(' '))
  setChildEnum([school], first ?? [], {
    id: 'colours',
    name: 'Colours',
    description: '',
    type: 'Custom',
    data: second ?? [],
  })
  expect(namesIn(school)).toEqual(expected)
})

test('products follow the tree, unless their classes were chosen by hand', () => {
  const product = (productId: string) => ({ productId, productName: productId, productVersion: '1' })
  const entry = (id: string, assignedTo: ProductToClass['assignedTo']) => ({
    ...product(id),
    assignedTo,
    assignedClass: ['old'],
  })
  const stored = [entry('gone', 'all'), entry('chosen', 'selection'), entry('open', 'all')]
  // "open" follows the tree, so its stored "old" gives way to a and b; "chosen" keeps "old". "new"
  // has no stored entry and gets all classes.
  expect(['new', 'open', 'chosen'].map((id) => entryOf(product(id), stored, ['a', 'b']))).toMatchObject([
    { productId: 'new', assignedTo: 'all', assignedClass: ['a', 'b'] },
    { productId: 'open', assignedClass: ['a', 'b'] },
    { productId: 'chosen', assignedClass: ['old'] },
  ])
})

// The ticks come as b, a, and new classes are added in that order: a, c becomes c, b, a, with a
// moved to the end. A trainer who has both already keeps the old order, and one left with no class
// gets null, not an empty list.
test.each([
  [null, true, ['b', 'a']],
  [['a', 'c'], true, ['c', 'b', 'a']],
  [['a', 'c'], false, ['c']],
  [['a'], false, null],
  [['a', 'b', 'c'], true, ['a', 'b', 'c']],
])('with b and a ticked, a trainer of %j who is chosen (%s) teaches %j', (taught, isChosen, classes) => {
  expect(classesAfter(taught, ['b', 'a'], isChosen)).toEqual(classes)
})
