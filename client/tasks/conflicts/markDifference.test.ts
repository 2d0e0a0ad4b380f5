import { expect, test } from 'vitest'
import { markDifference } from '#client/tasks/conflicts/markDifference.ts'

test.each([
  ['Paint the big fence', 'Paint the small fence', ['Paint the ', 'big', ' fence'], ['Paint the ', 'small', ' fence']],
  ['one one', 'one one one', ['one one', '', ''], ['one one', ' one', '']],
  ['Low', 'High', ['', 'Low', ''], ['', 'High', '']],
])('"%s" and "%s" differ where people would say so', (current, incoming, ...parts) => {
  expect(Object.values(markDifference(current, incoming))).toEqual(parts)
})
