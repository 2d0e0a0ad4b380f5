import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CustomerEditor from '#client/crm/customers/CustomerEditor.tsx'

test('a stranger is added by their own name and number, whoever was begun before', async () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const open = (name: string, phone: string) =>
    render(
      <AuthContext value={{ isLoadingAuth: false } as Auth}>
        <CustomerEditor name={name} phone={phone} onClose={() => {}} />
      </AuthContext>,
      { wrapper: MemoryRouter },
    )
  const first = open('Sara', '+48601234567')
  fireEvent.change(screen.getByDisplayValue('Sara'), { target: { value: 'Sara Nowak' } })
  expect(screen.getByRole('button', { name: 'Close and keep draft' })).toBeTruthy()
  first.unmount()
  open('Mara', '+48607654321')
  expect(screen.getByDisplayValue('Mara')).toBeTruthy()
  expect(screen.getByDisplayValue('+48607654321')).toBeTruthy()
})
