import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import CustomerAccounting from '#client/crm/accounting/CustomerAccounting.tsx'
import type { RecordOf } from '#common/core/records.ts'

test('nobody reads that a customer owes nothing before accounting has said so', async () => {
  const customer = { id: 'linden', name: 'Linden' } as RecordOf<'CrmCustomer'>
  let answer = (_balances: object[]) => {}
  const balances = new Promise<object[]>(resolve => (answer = resolve))
  const answers: Record<string, unknown> = {
    getCrmAccess: { capabilities: { accounting: true }, closedFields: { read: [], write: [], export: [] } },
    getBalances: balances,
  }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url!.includes('/entities/CrmAccountingBinding'))
      return { data: [{ id: 'binding', customer_id: 'linden', resource_id: 'account', connection_id: 'books' }] }
    if (url!.includes('/entities/')) return { data: [] }
    return { data: { data: (await answers[url!.split('/').at(-1)!]) ?? [] } }
  })
  render(<CustomerAccounting customer={customer} profiles={[customer]} canEdit />, { wrapper: MemoryRouter })
  await screen.findByLabelText('Observed outstanding amount')
  expect(screen.queryByText('Nothing is owed, according to accounting.')).toBeNull()
  answer([])
  await screen.findByText('Nothing is owed, according to accounting.')
})
