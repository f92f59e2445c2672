/*
 * These tests pin how names, ways and ids come out of a small tree of classes. The `school` tree
 * mixes depths: IV has divisions directly, V has a level between, and Nursery is itself a class.
 * Its ids also overlap on purpose, which a search by bare prefix would get wrong.
 */
import { expect, test } from 'vitest'
import { childName, classLabels, classRefOf, newChildId, wayTo } from './class-hierarchy'
import type { ClassNode, Enumeration } from './def-record'

/**
 * A node without children counts as a class, so Nursery gets a label although it stands where a
 * standard would.
 */
const node = (id: string, value: string | number, children: ClassNode[] = []): ClassNode => ({
  id,
  value,
  children,
  isClass: children.length === 0,
  child_enum: '',
})

// The tail of standard IV begins that of standard V.
const school = node('rbtn_school_0', 'Green School', [
  node('rbtn_school_0_a1', 'IV', [node('rbtn_school_0_a1_x', 'A'), node('rbtn_school_0_a1_y', 27)]),
  node('rbtn_school_0_a1b', 'V', [node('rbtn_school_0_a1b_k', 'Science', [node('rbtn_school_0_a1b_k_x', 'A')])]),
  node('rbtn_school_0_z', 'Nursery'),
])

test('a class is known by the names above it', () => {
  const labels = (joint?: '->') => classLabels(school.children, joint).map(({ label }) => label)
  expect(labels()).toEqual(['IV-A', 'IV-27', 'V-Science-A', 'Nursery'])
  expect(labels('->')).toEqual(['IV->A', 'IV->27', 'V->Science->A', 'Nursery'])
})

// "a1b_k_x" also begins with "a1", and IV comes first. Only the "_" that `isBelow` adds keeps the
// search out of IV.
test('the way to a class leads through its own standard', () => {
  const names = (id: string) => wayTo(id, [school]).map(({ value }) => value)
  expect(names('rbtn_school_0_a1b_k_x')).toEqual(['Green School', 'V', 'Science', 'A'])
  expect(names('rbtn_school_0_a1_gone')).toEqual([])
})

// With three or more nodes on the way the school's name is dropped; with two, as for "a1", it
// fills the standard.
test.each([
  ['a1_y', 'IV', '27'],
  ['a1b_k_x', 'V-Science', 'A'],
  ['a1', 'Green School', 'IV'],
  ['z', 'Green School', 'Nursery'],
  ['a1_gone', '', ''],
])('%s is of standard "%s" and division "%s"', (tail, stdCls, stdDiv) => {
  expect(classRefOf(`rbtn_school_0_${tail}`, [school])).toMatchObject({ stdCls, stdDiv })
})

test('a new id is neither empty nor taken', () => {
  // In base 36, 0.5 is "0.i", too short to leave a tail; the second number gives "x", which is
  // taken; the third gives "m".
  const drawn = [0.5, parseInt('12345x', 36) / 36 ** 6, parseInt('12345m', 36) / 36 ** 6]
  const standard = node('s', 'IV', [node('s_x', 'A')])
  expect(newChildId(standard, () => drawn.shift() ?? 0)).toMatch(/^s_m/)
})

test('children past the end of an enumeration have numbers', () => {
  const letters: Enumeration = { id: 'l', name: 'Letters', description: '', type: 'Custom', data: ['A', 'B'] }
  expect([childName(2, letters), childName(3, letters), childName(1)]).toEqual(['B', 3, 1])
})
