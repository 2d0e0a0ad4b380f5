/*
 * Tests PortalInvitations with a mocked HTTP client, so that the component, its dialog and the
 * record store run as they are. The helper open sets the answers, empties the store and renders;
 * each test then reads the list or walks through the invitation dialog.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import PortalInvitations from '#client/crm/portal/PortalInvitations.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

/**
 * The cast lets a partial record stand in for a full customer. With no contact points the dialog
 * is given an empty email, which is why the second test fills the field in itself.
 */
const customer = { id: 'linden', name: 'Linden', workspace_id: 'workspace', contact_points: [] } as never
/**
 * Both years the first test looks for lie days away from a turn of the year, so no time zone can
 * shift them.
 */
const invite = { label: 'Linden', email: 'una@example.com', expires_at: '2099-01-08T09:00:00.000Z' }

function open(invites: object[]) {
  // The mock must be in place before the render, because the component asks for its records at
  // once. A URL naming the invite function gets a token, the invite records get the given list,
  // and any other request gets an empty one.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('invitePortalCustomer')) return { data: { data: { id: 'new', token: 'secret' } } }
    return { data: url.includes('/PortalInvite/') ? invites : [] }
  })
  // The store outlives a single test, so what an earlier one loaded is dropped before rendering.
  recordStore.clear()
  render(
    <AppDialogsProvider>
      <PortalInvitations customer={customer} profiles={[customer]} canEdit />
    </AppDialogsProvider>,
    { wrapper: MemoryRouter },
  )
}

test('an invitation says until when it holds, and one that was taken when that was', async () => {
  open([
    { ...invite, id: 'waits' },
    { ...invite, id: 'taken', consumed_at: '2026-12-29T09:00:00.000Z' },
  ])
  // Matches come in document order, which follows the order of the records given to open.
  const [waits, taken] = await screen.findAllByText('una@example.com')
  expect(waits!.parentElement!.textContent).toMatch(/· Expires: .*2099/)
  // No colon may stand between the dot and the year, which proves that the expiry label is gone
  // once an invitation was taken.
  expect(taken!.parentElement!.textContent).toMatch(/· [^:]*2026/)
})

test('the link of a new invitation, which is shown only once, gets the focus', async () => {
  open([])
  const invite = screen.getByRole('button', { name: 'Invite customer' })
  // fireEvent.click does not move the focus as a real click would, so the button is focused by
  // hand. Otherwise the dialog would have no button to give the focus back to.
  invite.focus()
  fireEvent.click(invite)
  fireEvent.change(await screen.findByLabelText('Intended account email'), { target: { value: 'una@example.com' } })
  fireEvent.click(screen.getByRole('checkbox'))
  fireEvent.click(screen.getByRole('button', { name: 'Create customer invitation' }))
  const copy = await screen.findByRole('button', { name: 'Copy invitation link' })
  await new Promise(done => setTimeout(done, 20)) // the dialog gives the focus back after it has closed
  expect(document.activeElement).toBe(copy)
})
