import { expect, test } from 'vitest'
import { sameStatus } from '#common/automations/model/sameStatus.ts'

const statuses = [
  { value: 'ready', name: 'Waiting' },
  { value: 'sold', name: 'Ready', replaces: ['paid', 'waiting'] },
  { value: 'done', name: 'Finished' },
]

test.each([
  { named: 'ready', held: ['ready'], why: 'by its key, though another one is called so now' },
  { named: 'Finished', held: ['done'], why: 'by its name' },
  { named: 'Paid', held: ['sold'], why: 'as the one that has taken its place' },
  { named: 'Completed', held: ['done'], why: 'by what it usually means, if the list lacks it' },
])('a rule that names $named means a status $why', ({ named, held }) => {
  expect(statuses.flatMap(({ value }) => (sameStatus(value, named, statuses) ? value : []))).toEqual(held)
})
