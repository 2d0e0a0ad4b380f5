import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { Relationships } from '#client/crm/customers/identity/Relationships.tsx'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import { RecordFacts } from '#client/crm/records/page/RecordFacts.tsx'
import { RecentCustomers } from '#client/crm/work/RecentCustomers.tsx'
import type { RecordOf } from '#common/core/records.ts'

const phone = { kind: 'PHONE', value: '+49 30 1234', normalized_value: '+49301234' }
const linden = { id: 'linden', kind: 'COMPANY', name: 'Linden', contact_points: [phone] }
const former = { id: 'former', kind: 'COMPANY', name: 'Linden Ltd', canonical_id: 'linden' }
const deal = { id: 'deal', kind: 'DEAL', title: 'Boats', customer_id: 'former', updated_date: '2026-03-01T09:00:00Z' }
const stored: Record<string, object[]> = {
  CrmCustomer: [linden, former],
  CrmRecord: [deal, { ...deal, id: 'lead', kind: 'LEAD', customer_id: 'linden' }],
}

beforeEach(() => {
  recordStore.clear()
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    const { query = {} } = (data ?? {}) as { query?: Record<string, string | string[]> }
    const fits = (record: object) =>
      ['id', 'canonical_id'].every(
        field => !query[field] || [query[field]].flat().includes((record as Record<string, string>)[field]!),
      )
    return { data: (stored[url.split('/').find(part => stored[part]) ?? ''] ?? []).filter(fits) }
  })
})

test('a customer with two profiles stands once among the recent ones, by the name that they have now', async () => {
  render(
    <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
      <RecentCustomers />
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  await screen.findByText('Linden')
  await vi.waitFor(() => expect(screen.getAllByRole('listitem')).toHaveLength(1))
})

test('what was between them before they were combined is no relationship', async () => {
  const between = { id: 'between', from_id: 'former', to_id: 'linden', role: 'RELATED_TO' }
  stored.CrmRelationship = [between, { ...between, id: 'birch', to_id: 'birch' }]
  const profiles = [linden, former] as RecordOf<'CrmCustomer'>[]
  render(
    <WorkspaceAccessContext value={{ isAdminLike: true } as CurrentAccess}>
      <Relationships customer={profiles[0]!} profiles={profiles} canEdit={() => false} />
    </WorkspaceAccessContext>,
    { wrapper: MemoryRouter },
  )
  expect(await screen.findAllByText('Related to')).toHaveLength(1)
})

test('a deal says how its customer is reached by any of their profiles, unless the role hides that', async () => {
  const facts = (read: string[]) => (
    <ClosedFieldsContext value={{ read, write: [], export: [] }}>
      <RecordFacts
        record={deal as RecordOf<'CrmRecord'>}
        customer={former as RecordOf<'CrmCustomer'>}
        canHandOn={false}
        canEdit={false}
      />
    </ClosedFieldsContext>
  )
  const { rerender } = render(facts([]), { wrapper: MemoryRouter })
  await screen.findByText('+49 30 1234')
  await screen.findByText('Linden')
  rerender(facts(['contact_points']))
  expect(screen.queryByText('Phone')).toBeNull()
})
