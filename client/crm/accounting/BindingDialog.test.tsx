import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import BindingDialog from '#client/crm/accounting/BindingDialog.tsx'

test('of a customer with several profiles, somebody says whose account it is', async () => {
  const account = { id: 'account', connection_id: 'books', resourceType: 'CUSTOMER_ACCOUNT', label: 'Zosia Kwiat' }
  const records: Record<string, object[]> = {
    CrmAccountingConnection: [{ id: 'books', name: 'Books', mode: 'IMPORT', disconnected: false }],
    CrmAccountingResource: [account],
  }
  const asked: unknown[] = []
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url!.includes('reviewBinding')) asked.push(data)
    if (url!.includes('/functions/'))
      return { data: { data: { reviewHash: 'seen', resource: account, books: ['ASSOCIATE'] } } }
    return { data: records[url!.split('/entities/')[1]!.split('/')[0]!] ?? [] }
  })
  const profiles = [
    { id: 'zofia', name: 'Zofia Kwiat' },
    { id: 'zosia', name: 'Zosia Kwiat' },
  ] as never
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <BindingDialog customer_id="zofia" profiles={profiles} onClose={() => {}} />
      </AuthContext>
    </MemoryRouter>,
  )
  const choose = async (field: string, option: string) => {
    fireEvent.click(await screen.findByRole('combobox', { name: field }))
    fireEvent.click(await screen.findByRole('option', { name: new RegExp(option) }))
  }
  await choose('Customer account', 'Zosia Kwiat')
  const review = screen.getByRole<HTMLButtonElement>('button', { name: 'Review this account' })
  expect(review.disabled).toBe(true)
  await choose('Customer profile', 'Zosia Kwiat')
  fireEvent.click(review)
  await vi.waitFor(() => expect(asked).toMatchObject([{ customer_id: 'zosia', resource_id: 'account' }]))
})
