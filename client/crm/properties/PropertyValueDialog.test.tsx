import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import PropertyValueDialog from '#client/crm/properties/PropertyValueDialog.tsx'

test.each([
  ['nobody has answered yet', {}],
  ['somebody has cleared the answer', { value: null, revision: '2026-03-01T09:00:00.000Z' }],
])('a question of yes or no can be answered with no when %s', async (_, held) => {
  const own = { id: 'insured', schema: { type: 'checkbox' } }
  const field = { name: 'own_insured', title: ['Insured', 'Insured', 'Insured'], type: 'flag', uses: [], own }
  const send = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: { data: url.includes('readProperties') ? [{ field, canWrite: true, ...held }] : { property_id: 'insured' } },
  }))
  recordStore.clear()
  const onClose = vi.fn<() => void>()
  render(
    <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
      <PropertyValueDialog target_kind="CrmCustomer" target_id="linden" property_id="insured" onClose={onClose} />
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  fireEvent.click(await screen.findByRole('button', { name: 'Save value' }))
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled())
  const saved = send.mock.calls.find(([{ url }]) => url.includes('saveProperty'))
  expect(saved).toMatchObject([{ data: { property_id: 'insured', value: false } }])
})
