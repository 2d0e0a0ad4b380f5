import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import TextDialog from '#client/crm/messaging/conversations/TextDialog.tsx'

test('a text for later that day is not late when somebody chooses the day', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-07T12:10:00Z'), toFake: ['Date'] })
  const recipient = { customer_id: 'sara', name: 'Sara', address: '+989125550142', permitted: ['SERVICE'] }
  const line = { channel_id: 'panel', line: '30001', name: 'Desk', provider: 'FARAPAYAMAK' }
  const answer = { sender_line: '30001', lines: [line], recipients: [{ ...recipient, from: line }] }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('readTextOptions') ? { data: answer } : { data: { capabilities: {} } },
  }))
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com', timezone: 'UTC' } } as never}>
        <TextDialog record={{ id: 'ticket', kind: 'TICKET', title: 'Lamp' } as never} onClose={() => {}} />
      </AuthContext>
    </MemoryRouter>,
  )
  fireEvent.change(await screen.findByRole('textbox', { name: 'Message' }), { target: { value: 'It leaves today.' } })
  fireEvent.click(screen.getByRole('button', { name: /Not before/ }))
  fireEvent.click(await screen.findByRole('button', { name: 'Saturday, 7 March 2026' }))
  const time = await screen.findByRole<HTMLInputElement>('combobox', { name: 'Time' })
  expect(time.value).toBe('13:10')
  const isClosed = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Send later' }).disabled
  expect(isClosed()).toBe(false)
  fireEvent.change(time, { target: { value: '09:00' } })
  fireEvent.blur(time)
  expect(isClosed()).toBe(true)
  expect(screen.getByText('This time is over. Choose a later one.')).toBeTruthy()
})

test.each([
  ['wants no more of them', ['SERVICE'], 'Nobody here wants such messages any more.'],
  ['has said nothing yet', undefined, /^Nobody here has agreed to such messages. Note/],
])('whoever would text somebody who %s reads just that', async (_, refused, said) => {
  const recipient = { customer_id: 'sara', name: 'Sara', address: '+989125550142', permitted: [], refused }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('readTextOptions')
      ? { data: { lines: [], recipients: [recipient] } }
      : { data: { capabilities: {} } },
  }))
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com', timezone: 'UTC' } } as never}>
        <TextDialog record={{ id: 'ticket', kind: 'TICKET', title: 'Lamp' } as never} onClose={() => {}} />
      </AuthContext>
    </MemoryRouter>,
  )
  expect(await screen.findByText(said)).toBeTruthy()
})

test('it is said that the customer is in the archive, and not that they have no number', async () => {
  const sara = { id: 'sara', name: 'Sara', archived_at: '2026-03-01T09:00:00Z' }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url?.includes('readTextOptions')) return { data: { data: { lines: [], recipients: [] } } }
    return { data: url?.includes('/CrmCustomer/') ? [sara] : { data: { capabilities: {} } } }
  })
  const ticket = { id: 'ticket', kind: 'TICKET', title: 'Lamp', customer_id: 'sara' }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com', timezone: 'UTC' } } as never}>
        <TextDialog record={ticket as never} onClose={() => {}} />
      </AuthContext>
    </MemoryRouter>,
  )
  await screen.findByText('This customer is archived. Restore them first.')
  expect(screen.queryByText(/No mobile number/)).toBeNull()
})
