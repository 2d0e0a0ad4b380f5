import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CustomerPage from '#client/crm/customers/CustomerPage.tsx'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

test('what belongs to another profile of a customer stands in its place, and not below as if there were nothing', async () => {
  const sara = { id: 'sara', kind: 'PERSON', name: 'Sara', owner_email: 'ada@example.com' }
  const other = { ...sara, id: 'other', name: 'S. Ahmadi', canonical_id: 'sara' }
  const link = { id: 'link', from_id: 'other', to_id: 'linden', role: 'CONTACT_FOR', customer_ids: ['other', 'linden'] }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    const asked = JSON.stringify(data ?? '') + url
    if (url.includes('/CrmRelationship/')) return { data: asked.includes('other') ? [link] : [] }
    if (asked.includes('canonical_id')) {
      await new Promise(resolve => setTimeout(resolve, 50)) // by then the parts of the first profile have theirs
      return { data: [other] }
    }
    if (url.includes('/CrmCustomer/')) return { data: [sara] }
    if (url.includes('countRecords')) return { data: { data: { groups: [], all: 0, mine: 0, overdue: 0 } } }
    return url.includes('/functions/') ? new Promise(() => {}) : { data: [] }
  })
  recordStore.clear()
  render(
    <AuthContext value={{ user: { id: 'ada', email: 'ada@example.com' } } as Auth}>
      <WorkspaceAccessContext value={{ may: () => false } as unknown as CurrentAccess}>
        <MemoryRouter>
          <CrmPageContext value={{ section: 'contacts', open: () => {}, sections: null }}>
            <AppDialogsProvider>
              <CustomerPage id="sara" />
            </AppDialogsProvider>
          </CrmPageContext>
        </MemoryRouter>
      </WorkspaceAccessContext>
    </AuthContext>,
  )
  await screen.findByText('Contact for')
  const related = screen.getByRole('region', { name: 'Related people and companies' })
  expect(related.dataset.empty).toBeUndefined()
})
