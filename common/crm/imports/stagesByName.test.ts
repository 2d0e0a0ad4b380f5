import { expect, test } from 'vitest'
import { stagesByName } from '#common/crm/imports/stagesByName.ts'

test('a stage that is out of use takes no deals from the one that has the name of the file', () => {
  const stage = { id: 'talks', key: 'talks', name: 'In talks', category: 'OPEN', probability: 50 } as const
  const theirs = { theirs: 'In talks', stage_id: 'archived' }
  const names = stagesByName([{ name: 'Sales', stages: [stage] }], { stages: [theirs] })
  expect(names['in talks']).toBe('talks')
})
