import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import * as http from '#client/core/http/httpClient.ts'
import { RoleDialog } from '#client/roles/RoleDialog.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'

vi.mock(import('#client/core/http/httpClient.ts'), async original => ({
  ...(await original()),
  request: vi.fn<() => Promise<never>>(),
}))
const directory = vi.hoisted(() => ({ members: [{ role_id: 'crew' }], isLoading: false, error: null }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({ useMemberDirectory: () => directory }))

test.each([
  ['asks first if it takes from people what does not come back', 'crew', true],
  ['asks nothing if nobody has the role', 'spare', false],
])('a wrong switch in a role %s', async (_, id, isAsked) => {
  const request = vi
    .mocked(http.request)
    .mockReset()
    .mockResolvedValue({ count: 0 } as never)
  const role = { id, name: 'Crew', preset: 'custom', permissions: ['tags.manage'] } as unknown as RecordOf<'Role'>
  render(
    <WorkspaceAccessContext value={{ workspace: { id: 'workspace' } } as CurrentAccess}>
      <AppDialogsProvider>
        <RoleDialog role={role} roles={[role]} onClose={() => {}} />
      </AppDialogsProvider>
    </WorkspaceAccessContext>,
  )
  fireEvent.click(screen.getByRole('switch', { name: 'Only what is shared' }))
  fireEvent.click(screen.getByRole('button', { name: 'Update' }))
  const outcome = () => ({
    isAsked: !!screen.queryByText(/^Their own mailboxes are disconnected/),
    isSaved: request.mock.calls.some(([, path]) => path.includes('saveRole')),
  })
  await vi.waitFor(() => expect(outcome()).toEqual({ isAsked, isSaved: !isAsked }))
})
