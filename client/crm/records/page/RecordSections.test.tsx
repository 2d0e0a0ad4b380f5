import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import { RecordSections } from '#client/crm/records/page/RecordSections.tsx'
import { recordSectionsOf } from '#client/crm/records/page/recordSectionsOf.ts'
import type { RecordOf } from '#common/core/records.ts'

test('somebody who reads the end of a quotation while it is issued finds the links to it, and keeps what they read', async () => {
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url!.includes('/functions/') ? { data: {} } : [],
  }))
  const page = (status: string) => (
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <RecordSections record={{ id: 'roof', kind: 'QUOTE', status, amount: '10' } as RecordOf<'CrmRecord'>} canEdit />
      </AuthContext>
    </MemoryRouter>
  )
  const { container, rerender } = render(page('DRAFT'))
  const countFar = () => container.querySelectorAll('[data-far]').length
  const before = countFar() // nothing comes into sight here
  await act(async () => rerender(page('ISSUED')))
  expect(countFar()).toBe(before)
  await screen.findByRole('button', { name: 'Create acceptance link' })
})

test('whoever sees no amounts reads on the page of a quotation why nothing of it stands there', async () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const record = {
    id: 'offer',
    kind: 'QUOTE',
    title: 'Passes',
    status: 'ISSUED',
    quote_version: 2,
  } as RecordOf<'CrmRecord'>
  const { Section } = recordSectionsOf(record).find(({ key }) => key === 'quotation')!
  const closed = { read: ['amount'], write: ['amount'], export: ['amount'] }
  const page = (
    <AuthContext value={{ isLoadingAuth: false } as Auth}>
      <WorkspaceAccessContext value={{ may: () => true } as unknown as CurrentAccess}>
        <CrmPageContext value={{ section: 'quotes', open: () => {}, sections: null }}>
          <ClosedFieldsContext value={closed}>
            <Section record={record} canEdit />
          </ClosedFieldsContext>
        </CrmPageContext>
      </WorkspaceAccessContext>
    </AuthContext>
  )
  await act(async () => render(page, { wrapper: MemoryRouter }))
  expect(await screen.findByText(/^Your role hides amounts/)).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Output this version' })).toBeNull()
})
