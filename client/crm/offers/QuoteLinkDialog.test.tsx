import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { QuoteLinkDialog } from '#client/crm/offers/QuoteLinkDialog.tsx'

const quote = { id: 'quote', kind: 'QUOTE', title: 'Depot', customer_id: 'linden' } as never

test.each([
  ['whoever looks after a customer is led to where they invite them', 'ada@example.com', /You can invite them/],
  ['all others read who can do that', 'bea@example.com', /ada@example.com, who looks after them, can invite them/],
])('%s', async (_, email, text) => {
  const customer = { id: 'linden', name: 'Linden', owner_email: 'ada@example.com' }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url.includes('quoteLinkChoices')
      ? { data: { isOffered: true, pdfs: [], audiences: [] } }
      : url.includes('CrmCustomer') && [customer],
  }))
  recordStore.clear()
  const auth = { user: { email } } as Auth
  render(
    <AuthContext value={auth}>
      <QuoteLinkDialog record={quote} onMade={() => {}} onClose={() => {}} />
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  await screen.findByText(text)
  expect(screen.queryAllByRole('link', { name: 'Open the customer' })).toHaveLength(email.startsWith('ada') ? 1 : 0)
})
