import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { ArchivedPlaces } from '#client/spaces/ArchivedPlaces.tsx'
import ArchivedList from '#client/spaces/shared/ArchivedList.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'

const place = (id: string) => ({ id, name: id, space_id: 'harbour', is_archived: true })
const [folders, lists] = [['Sheds', 'Docks'].map(place), ['Ropes', 'Nets'].map(place)]
vi.mock('#client/ui/destination/usePlaces.ts', () => ({ usePlaces: () => ({ spaces: [], folders, lists }) }))

test('an admin is offered to bring back what they may change, and nothing that they may only read', async () => {
  const closed = ['Ropes', 'Sheds']
  httpClient.transport = async ({ url, data }) => {
    if (url.endsWith('/findReadOnlyLists')) return { status: 200, data: { data: closed } }
    const { id } = JSON.parse(String(data)) as { id: string }
    return { status: 200, data: { data: closed.includes(id) ? 'VIEW' : 'EDIT' } }
  }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
        <WorkspaceAccessContext value={{ canManageLists: true } as CurrentAccess}>
          <AppDialogsProvider>
            <ArchivedPlaces spaceId="harbour" />
            {lists.map(list => (
              <ArchivedList key={list.id} list={list as RecordOf<'List'>} />
            ))}
          </AppDialogsProvider>
        </WorkspaceAccessContext>
      </AuthContext>
    </MemoryRouter>,
  )
  await expect
    .poll(() => screen.getAllByRole('button').map(button => button.parentElement!.textContent))
    .toEqual(['DocksRestore', 'NetsRestore', 'This list is archived and takes no new tasks.Bring back'])
})
