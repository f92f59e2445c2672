import { classLabels } from '@records/school/class-hierarchy'
import type { ClassNode, ProductToClass } from '@records/school/def-record'
import { freshDefinitions } from '@records/school/fresh-school'
import { expect, test } from 'vitest'
import { divisionsFault, namesFrom, setClassHierarchy, standardsFault } from './hierarchy/school-plan'
import { addChildren, addNodeBranch, removeChild } from './hierarchy/tree-edits'
import { classesAfter } from './links/trainer-classes'
import { entriesForTree } from './products/product-entries'

const { enumeration } = freshDefinitions('School')
const [alphabet, roman, decimal] = enumeration
const newSchool = (): ClassNode => ({ id: 'school', value: 'School', isClass: false, child_enum: '', children: [] })
const labels = (school: ClassNode) => classLabels(school.children).map(({ label }) => label)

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
  const plan = namesFrom(decimal, '2', '10').map((name) => ({ name, divisions }))
  const batch = setClassHierarchy(school, plan, { standards: decimal, divisions: alphabet })

  expect(school.children.map(({ value }) => value)).toEqual(['10', 11])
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
  addChildren(school, alphabet, 0, true)
  expect(school.child_enum).toBe('')

  addChildren(school, alphabet, 1, true)
  addNodeBranch(school, enumeration)
  expect(labels(school)).toEqual(['A', 'B'])

  for (const child of school.children) removeChild(school, child)
  addNodeBranch(school, enumeration)
  addChildren(school, alphabet, 1, true)
  expect(school.children).toMatchObject([
    { value: 1, isClass: false },
    { value: 'A', isClass: false },
  ])
})

test('products follow the tree, unless their classes were chosen by hand', () => {
  const product = (productId: string) => ({ productId, productName: productId, productVersion: '1' })
  const entry = (id: string, assignedTo: ProductToClass['assignedTo']) => ({
    ...product(id),
    assignedTo,
    assignedClass: ['old'],
  })
  const stored = [entry('gone', 'all'), entry('chosen', 'selection'), entry('open', 'all')]
  expect(entriesForTree(['new', 'open', 'chosen'].map(product), stored, ['a', 'b'])).toMatchObject([
    { productId: 'new', assignedTo: 'all', assignedClass: ['a', 'b'] },
    { productId: 'open', assignedClass: ['a', 'b'] },
    { productId: 'chosen', assignedClass: ['old'] },
  ])
})

test.each([
  [null, true, ['b', 'a']],
  [['a', 'c'], true, ['c', 'b', 'a']],
  [['a', 'c'], false, ['c']],
  [['a'], false, null],
])('with b and a ticked, a trainer of %j who is chosen (%s) teaches %j', (taught, isChosen, classes) => {
  expect(classesAfter(taught, ['b', 'a'], isChosen)).toEqual(classes)
})
