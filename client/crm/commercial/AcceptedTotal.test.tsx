import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { AcceptedTotal } from '#client/crm/commercial/AcceptedTotal.tsx'
import type { RecordOf } from '#common/core/records.ts'

test('once a deal has another currency, it says what was accepted in that', async () => {
  const of = { workspace_id: 'workspace', owner_email: 'ada@example.com', customer_id: 'linden' }
  const quotation = { ...of, id: 'offer', kind: 'QUOTE', status: 'ACCEPTED', deal_id: 'boats' } as RecordOf<'CrmRecord'>
  let deal = { ...of, id: 'boats', kind: 'DEAL', status: 'OPEN', amount: '50', currency: 'EUR' }
  const totals: Record<string, string> = { EUR: '80', USD: '30' }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url!.includes('readAcceptedTotal'))
      return { data: { data: { amount: totals[deal.currency], currency: deal.currency } } }
    if (!url!.includes('/entities/CrmRecord')) return { data: url!.includes('/entities/') ? [] : { data: [] } }
    return { data: JSON.stringify(data).includes('ACCEPTED') ? [quotation] : [deal] }
  })
  recordStore.clear()
  render(
    <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
      <AcceptedTotal quotation={quotation} />
    </AuthContext>,
  )
  await screen.findByText(/^The customer has accepted 80/)
  deal = { ...deal, currency: 'USD' }
  emitEntityChange('CrmRecord', 'updated', null, 'boats')
  expect(await screen.findByText(/^The customer has accepted 30/)).toBeTruthy()
})
