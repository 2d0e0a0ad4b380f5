import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import StageEntryChecklist from '#client/crm/sales/playbooks/StageEntryChecklist.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

test('whoever may not give a deal what its next stage asks for reads who can, and moves nothing', async () => {
  const entry = {
    playbook: { id: 'offer', version: 1, name: 'Offer', guidance: '' },
    requirements: [{ code: 'PROPERTY_REQUIRED', isMet: false, isClosed: true }],
    canExcept: false,
    helpers: ['ada@example.com'],
  }
  const deal = { id: 'roof', kind: 'DEAL', title: 'Roof', stage_id: 'new', currency: 'EUR', record_revision: '1' }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('readStageEntry')) return { data: { data: entry } }
    return { data: url.includes('/CrmRecord/') ? [deal] : [] }
  })
  recordStore.clear()
  render(
    <AuthContext value={{ user: { id: 'bea', email: 'bea@example.com' } } as Auth}>
      <WorkspaceAccessContext value={{ may: () => true } as unknown as CurrentAccess}>
        <MemoryRouter>
          <AppDialogsProvider>
            <StageEntryChecklist record_id="roof" stage_id="offer" onClose={() => {}} />
          </AppDialogsProvider>
        </MemoryRouter>
      </WorkspaceAccessContext>
    </AuthContext>,
  )
  await screen.findByText(/^You may not fill this in\. ada.* can\.$/)
  expect(screen.getByRole<HTMLButtonElement>('button', { name: /^Move to/ }).disabled).toBe(true)
})
