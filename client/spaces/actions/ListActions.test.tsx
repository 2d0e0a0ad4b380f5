import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import FolderActions from '#client/spaces/actions/FolderActions.tsx'
import ListActions from '#client/spaces/actions/ListActions.tsx'
import { type Tree, TreeContext } from '#client/spaces/tree/TreeContext.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { DropdownMenu, DropdownMenuContent, DropdownMenuTrigger } from '#client/ui/kit/DropdownMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'

const sheds = { id: 'sheds', name: 'Sheds', space_id: 'harbour' } as RecordOf<'Folder'>
const ropes = { id: 'ropes', name: 'Ropes', space_id: 'harbour' } as RecordOf<'List'>
const nets = { id: 'nets', name: 'Nets', space_id: 'harbour', folder_id: 'sheds' } as RecordOf<'List'>

test.for([
  ['folder', 'its space', 0, <FolderActions key="sheds" folder={sheds} />, 'harbour'],
  ['list', 'its space', 0, <ListActions key="ropes" list={ropes} />, 'harbour'],
  ['list of a folder', 'this folder', 0, <ListActions key="nets" list={nets} />, 'sheds'],
  ['list of a folder', 'the list itself', 1, <ListActions key="nets" list={nets} />, 'nets'],
] as const)('an admin copies a %s of which they may only read %s: %i', async ([, , count, menu, read]) => {
  let answered = 0
  httpClient.transport = async ({ url, data }) => {
    if (!url.endsWith('/readOwnLevel')) return { status: 200, data: { data: [] } }
    answered++
    return { status: 200, data: { data: JSON.parse(String(data)).id === read ? 'VIEW' : 'MANAGE' } }
  }
  const access = { canManageLists: true, canAccessApp: () => false } as unknown as CurrentAccess
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
        <WorkspaceAccessContext value={access}>
          <TreeContext value={{ canManageLists: true } as Tree}>
            <AppDialogsProvider>
              <DropdownMenu open>
                <DropdownMenuTrigger>
                  <button type="button">More</button>
                </DropdownMenuTrigger>
                <DropdownMenuContent>{menu}</DropdownMenuContent>
              </DropdownMenu>
            </AppDialogsProvider>
          </TreeContext>
        </WorkspaceAccessContext>
      </AuthContext>
    </MemoryRouter>,
  )
  await expect.poll(() => answered).toBeGreaterThan(0)
  await expect.poll(() => screen.queryAllByRole('menuitem', { name: 'Duplicate' }).length).toBe(count)
})
