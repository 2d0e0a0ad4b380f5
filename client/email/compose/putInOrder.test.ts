import { expect, test } from 'vitest'
import { putInOrder } from '#client/email/compose/putInOrder.ts'

test.for([
  ['large film, letter, table', 'forwarded, large film, letter, table'],
  ['letter, table, large film', 'forwarded, large film, letter, table'],
  ['table, large film, stored clip, letter', 'forwarded, large film, letter, table, stored clip'],
] as const)('%s arrive, and stand as they were chosen', ([arriving, standing]) => {
  const order = ['large film', 'letter', 'table']
  let files = [{ id: 'forwarded' }]
  for (const id of arriving.split(', ')) files = putInOrder(files, { id }, order)
  expect(files.map(({ id }) => id).join(', ')).toBe(standing)
})
