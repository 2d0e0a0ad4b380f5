/*
 * Renders the quotation section of a record page for somebody to whom amounts are closed, and
 * checks that a notice takes the place of its content. The section comes from recordSectionsOf, as
 * on the page itself, so its registration is tested along with it.
 */
import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import { ClosedFieldsContext } from '#client/crm/foundation/shared/useClosedFields.ts'
import { recordSectionsOf } from '#client/crm/records/page/recordSections.ts'
import type { RecordOf } from '#common/core/records.ts'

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
  // Access answers yes to everything here, so only these closed fields can bring up the notice.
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
  // This must follow the wait for the notice: the section loads lazily, and before that a missing
  // button would prove nothing. queryByRole gives null where getByRole would throw.
  expect(screen.queryByRole('button', { name: 'Output this version' })).toBeNull()
})
