import { render, screen, within } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import CustomerPage from '#client/crm/customers/CustomerPage.tsx'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

/** As Ada does it, who looks after her. */
function openSara() {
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
}

test('what belongs to another profile of a customer stands in its place, and not below as if there were nothing', async () => {
  const sara = { id: 'sara', kind: 'PERSON', name: 'Sara', owner_email: 'ada@example.com' }
  const other = { ...sara, id: 'other', name: 'S. Ahmadi', canonical_id: 'sara' }
  const linden = { id: 'linden', kind: 'COMPANY', name: 'Linden', owner_email: 'ada@example.com' }
  const former = { ...linden, id: 'former', name: 'Linden Ltd', canonical_id: 'linden' }
  const link = (id: string, from_id: string, to_id: string) => ({ id, from_id, to_id, role: 'CONTACT_FOR' })
  // Both were combined since.
  const links = [link('first', 'other', 'linden'), link('second', 'sara', 'former')]
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    const asked = JSON.stringify(data ?? '') + url
    if (url.includes('/CrmRelationship/')) return { data: asked.includes('other') ? links : [] }
    if (asked.includes('linden')) return { data: [linden, former] }
    if (asked.includes('canonical_id')) {
      await new Promise(resolve => setTimeout(resolve, 50)) // by then the parts of the first profile have theirs
      return { data: [other] }
    }
    if (url.includes('/CrmCustomer/')) return { data: [sara] }
    if (url.includes('countRecords')) return { data: { data: { groups: [], all: 0, mine: 0, overdue: 0 } } }
    return url.includes('/functions/') ? new Promise(() => {}) : { data: [] }
  })
  openSara()
  await screen.findAllByText('Contact for')
  const related = screen.getByRole('region', { name: 'Related people and companies' })
  expect(related.dataset.empty).toBeUndefined()
  await vi.waitFor(() =>
    expect(
      within(related)
        .getAllByRole('link')
        .map(each => each.textContent),
    ).toEqual(['Linden']),
  )
})

test('nobody is offered to take back or to separate the profiles of an erased customer', async () => {
  const at = '2026-12-01T08:00:00.000Z'
  const gone = {
    kind: 'PERSON',
    name: 'Erased customer',
    owner_email: 'ada@example.com',
    archived_at: at,
    erased_at: at,
  }
  const profiles = [
    { ...gone, id: 'sara' },
    { ...gone, id: 'other', canonical_id: 'sara' },
  ]
  const combined = { id: 'combined', action: 'MERGE', canonical_id: 'sara', source_id: 'other', evidence: 'Two phones' }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url.includes('/CrmIdentityOperation/'))
      return { data: [{ ...combined, created_date: at, customer_ids: ['sara', 'other'], profiles: [] }] }
    if (url.includes('/CrmCustomer/'))
      return { data: JSON.stringify(data).includes('canonical_id') ? profiles.slice(1) : profiles.slice(0, 1) }
    if (url.includes('countRecords')) return { data: { data: { groups: [], all: 0, mine: 0, overdue: 0 } } }
    return url.includes('/functions/') ? new Promise(() => {}) : { data: [] }
  })
  openSara()
  const original = await screen.findByRole('region', { name: 'Original profiles' })
  await within(original).findByText('Two phones')
  expect(within(original).queryAllByRole('button')).toEqual([])
})
