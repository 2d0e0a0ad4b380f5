import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { InvoicePaymentsCard } from '#client/crm/payments/InvoicePaymentsCard.tsx'
import { InvoicePayment } from '#client/crm/payments/shared/InvoicePayment.tsx'

const order = {
  id: 'order',
  label: 'Workshop',
  state: 'PENDING',
  state_at: '2026-03-01T09:00:00Z',
  amount: '1000',
  customer_id: 'linden',
}
const invoice = { id: 'boat', resourceType: 'INVOICE', is_open: true, outstanding: '600', currency: 'IRR' } as const

const customer = { id: 'linden', kind: 'COMPANY', name: 'Linden' }

test.each([
  ['leads to the gateway while none is connected', [], undefined],
  ['is closed while payments are off', [{ id: 'merchant', enabled: false }], true],
  ['is open once they are on', [{ id: 'merchant', enabled: true }], false],
])('"Reserve payment" %s', async (_, merchants, isDisabled) => {
  const answers = { MerchantConnection: merchants, PaymentOrder: [order], CrmCustomer: [customer] }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: Object.entries(answers).find(([kind]) => url.includes(`/${kind}/`))?.[1],
  }))
  recordStore.clear()
  render(
    <CrmPageContext value={{ section: 'market', open: () => {}, sections: null }}>
      <InvoicePaymentsCard />
      <InvoicePayment invoice={invoice} />
    </CrmPageContext>,
    { wrapper: MemoryRouter },
  )
  if (isDisabled === undefined) {
    await screen.findByRole('button', { name: 'Connect Zarinpal' })
    expect(screen.getByRole('link', { name: 'Reserve payment' }).getAttribute('href')).toContain('section=market')
    return
  }
  await screen.findByRole('button', { name: 'Zarinpal merchant' })
  const buttons = screen.getAllByRole<HTMLButtonElement>('button', { name: 'Reserve payment' })
  expect(buttons.map(({ disabled }) => disabled)).toEqual([isDisabled, isDisabled])
})
