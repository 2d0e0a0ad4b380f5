import { expect, test } from 'vitest'
import { pageOf } from '#common/people/pageSizes.ts'

const people = (count: number) => Array.from({ length: count }, (_, at) => at + 1)

test.for([
  ['the second page', 11, 2, { page: 2, rows: [11] }],
  ['the page before one that has gone', 10, 2, { page: 1, rows: people(10) }],
  ['an empty first page where nobody is left', 0, 3, { page: 1, rows: [] }],
] as const)('a list of people shows %s', ([, count, wanted, shown]) => {
  expect(pageOf(people(count), wanted, 10)).toEqual(shown)
})
