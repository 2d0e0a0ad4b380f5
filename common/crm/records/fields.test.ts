import { expect, test } from 'vitest'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'

test('what is hidden from somebody goes with all that belongs to it, and what a workspace has defined joins the rest', () => {
  const region: CrmField = { name: 'region', title: ['Region', 'منطقه', 'Bölge'], type: 'text', uses: ['typed'] }
  const names = fieldsOf('DEAL', { own: [region], hidden: ['amount'] }).map(({ name }) => name)
  expect(names).toContain('region')
  expect(names).toContain('expected_close')
  expect(names).not.toContain('amount')
  expect(names).not.toContain('currency')
})
