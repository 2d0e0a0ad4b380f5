/*
 * Checks how a ticket's portal section treats two shares when the account behind one of them no
 * longer belongs to the customer. Only the HTTP client is replaced, so the component and its hooks
 * work on prepared answers.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import PortalCaseSharing from '#client/crm/messaging/PortalCaseSharing.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

test('nobody is invited to answer an account that went with another customer when they were separated', async () => {
  // Both shares may reply and expire far in the future, so the account is what sets them apart.
  const share = { record_id: 'gate', channel: 'PORTAL', can_reply: true, expires_at: '2099-01-01T09:00:00.000Z' }
  const shares = [
    { ...share, id: 'own', label: 'Your gate', principal_id: 'sara' },
    { ...share, id: 'other', label: 'Your secret matter', principal_id: 'mina' },
  ]
  // Answers go by the address. Only the first share's account is listed, other functions answer
  // 'EDIT', conversations give both shares, and the remaining reads come back empty.
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('listPortalAccounts')) return { data: { data: [{ id: 'sara', label: 'Sara' }] } }
    return { data: url.includes('/functions/') ? { data: 'EDIT' } : url.includes('/CrmConversation/') ? shares : [] }
  })
  // The store belongs to its module, so records from an earlier read could otherwise stand in for
  // these.
  recordStore.clear()
  const ticket = { id: 'gate', kind: 'TICKET', customer_id: 'sara', owner_email: 'ada@example.com' }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
        <WorkspaceAccessContext value={{ isOwner: true } as CurrentAccess}>
          <AppDialogsProvider>
            <PortalCaseSharing record={ticket as never} canEdit />
          </AppDialogsProvider>
        </WorkspaceAccessContext>
      </AuthContext>
    </MemoryRouter>,
  )
  const gone = await screen.findByText(/No longer an account of this customer/)
  expect(gone.closest('li')!.textContent).toContain('Your secret matter')
  // A share that reaches nobody shows no expiry, though it has one.
  expect(gone.textContent).not.toContain('Expires')
  // Shows that the answer form is there, so the missing choice below is not due to a missing form.
  expect(screen.getByLabelText('Customer-facing message')).toBeTruthy()
  expect(screen.queryByText('Response audience')).toBeNull() // only one is left
})
