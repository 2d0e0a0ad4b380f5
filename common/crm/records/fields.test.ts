import { expect, test } from 'vitest'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'
import { searchForRecords } from '#common/crm/records/list/recordFilters.ts'

test('what is hidden from somebody goes with all that belongs to it, and what a workspace has defined joins the rest', () => {
  const region: CrmField = { name: 'region', title: ['Region', 'منطقه', 'Bölge'], type: 'text', uses: ['typed'] }
  const names = fieldsOf('DEAL', { own: [region], hidden: ['amount'] }).map(({ name }) => name)
  expect(names).toContain('region')
  expect(names).toContain('expected_close')
  expect(names).not.toContain('amount')
  expect(names).not.toContain('currency')
})

test.each(['expected_close', 'valid_until'])('a day of %s is the same day wherever somebody looks', name => {
  const [kind, dateField] = [name === 'valid_until' ? 'QUOTE' : 'DEAL', name as 'expected_close'] as const
  const within = { dateField, from: '2026-03-01', until: '2026-03-31', timeZone: 'America/New_York' }
  const { where } = searchForRecords({ kind, filters: {}, within }, 'ada@example.com').search
  expect(where).toEqual([{ field: name, texts: ['2026-03-01', '2026-03-31'], isRange: true }])
})
