/*
 * Opens the record picker on two tickets from a mocked server and checks that the status stands
 * only beside the resolved one.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'

test('whoever puts something to a ticket reads which ones are closed', async () => {
  const ticket = { kind: 'TICKET', customer_id: 'linden', updated_date: '2026-03-01T09:00:00.000Z' }
  const tickets = [
    { ...ticket, id: 'lamp', title: 'Lamp', status: 'RESOLVED' },
    { ...ticket, id: 'chair', title: 'Chair', status: 'WAITING_CUSTOMER' },
  ]
  // Only requests for CrmRecord get the tickets; others, such as one for customers, get an empty
  // list.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url!.includes('/CrmRecord/') ? tickets : [],
  }))
  render(
    <AuthContext value={{ user: { id: 'ada' } } as never}>
      <CrmRecordPicker kinds={['TICKET']} value="" onChange={() => {}} />
    </AuthContext>,
  )
  fireEvent.click(screen.getByRole('combobox'))
  const options = await screen.findAllByRole('option')
  // textContent joins title and status without a space, and no customer's name follows because
  // none was found.
  expect(options.map(({ textContent }) => textContent)).toEqual(['LampResolved', 'Chair'])
})
