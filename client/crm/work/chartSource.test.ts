import { expect, test } from 'vitest'
import source from '#client/crm/work/crm.chartSource.ts'
import { readAddress } from '#common/crm/records/list/recordFilters.ts'

test.for([
  ['also where the list was filtered by something else', 'leads', 'status', '', { filters: {}, search: { text: '' } }],
  [
    'also deals that were archived after they were won',
    'deals',
    'stage',
    'won',
    { filters: { stage_id: 'won' }, search: { text: '', counted: true } },
  ],
] as const)('a number of a pinned chart leads to all that it counts, %s', ([, section, group, key, asked]) => {
  expect(readAddress(new URL(source.addressOf(group, key, section), 'https://ririda.test').searchParams)).toEqual(asked)
})
