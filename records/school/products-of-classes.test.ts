/*
 * Checks which products `productsOfClasses` leaves for a list of classes, and in what order. Each
 * case compares only the product ids, so a row reads as entries, classes and expected ids.
 */
import { expect, test } from 'vitest'
import type { ProductToClass } from './def-record'
import { productsOfClasses } from './products-of-classes'

const products = ['first', 'second'].map((productId) => ({ productId, productName: '', productVersion: '1' }))
const entry = (productId: string, assignedClass?: string[]): ProductToClass => ({
  productId,
  productName: '',
  assignedTo: 'selection',
  assignedClass,
})
/**
 * The list of "first" is out of date: for "3a" its "all" decides, while "second" goes by its list.
 */
const open: ProductToClass[] = [{ ...entry('first', ['4a']), assignedTo: 'all' }, entry('second', ['4a'])]
/**
 * "sold" matches no product and drops out; the last entry has no classes, so it adds no second
 * "first".
 */
const given = [entry('sold', ['4a']), entry('second', ['4a', '5a']), entry('first', ['4a']), entry('first')]

test.each<[string, ProductToClass[] | undefined, string[] | null, string[]]>([
  ['nothing is given to classes yet', undefined, [''], ['first', 'second']],
  ['a teacher without classes', given, null, ['first', 'second']],
  ['a learner without a class', given, [''], []],
  ['one class', given, ['5a'], ['second']],
  ['a class that is gone', open, ['3a'], ['first']],
  ['no class, though all have it', open, [''], []],
  ['in the order given, without what the school no longer has', given, ['4a', '5a'], ['second', 'first']],
])('%s', (_name, record, classes, ids) => {
  expect(productsOfClasses(products, record, classes).map(({ productId }) => productId)).toEqual(ids)
})
