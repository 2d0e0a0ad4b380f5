import { expect, test } from 'vitest'
import { defaultAmong } from '#client/crm/properties/editor/defaultAmong.ts'

const renamed = { from: 'North', to: 'Arctic' }

test.for([
  ['what is not among the options any more', 'North', undefined, null],
  ['a renamed option', 'North', renamed, 'Arctic'],
  ['another one', 'South', renamed, 'South'],
  ['several', ['North', 'West', 'South'], renamed, ['Arctic', 'South']],
  ['nothing yet, while somebody adds an option', '', { from: '', to: 'Arctic' }, null],
] as const)('the suggested default follows its options: %s', ([, suggested, change, expected]) => {
  expect(defaultAmong(['Arctic ', 'South'], suggested, change)).toEqual(expected)
})
