import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import ScrumPanel from '#client/sprints/shared/ScrumPanel.tsx'
import type { RecordOf } from '#common/core/records.ts'

const fleet = { id: 'fleet', name: 'Fleet' }
const none: unknown[] = []
let spaces: unknown[] = none
vi.mock('#client/core/data/useRecords.ts', () => ({
  useRecords: (entity: string) => ({ records: entity === 'Space' ? spaces : none, known: none }),
}))

test.for([
  ['open', [fleet], 1],
  ['closed, or gone', none, 0],
] as const)(
  'a space whose sprint dates are those of another one leads there if that is open to the reader: %s',
  ([, found, count]) => {
    spaces = [...found]
    const space = { id: 'crew', name: 'Crew', scrum: { enabled: true, sync_space_id: 'fleet' } }
    render(
      <MemoryRouter>
        <AuthContext value={{ user: { email: 'bea@example.com' } } as Auth}>
          <WorkspaceAccessContext value={{ canManageSpaces: false } as CurrentAccess}>
            <ScrumPanel space={space as unknown as RecordOf<'Space'>} lists={[]} />
          </WorkspaceAccessContext>
        </AuthContext>
      </MemoryRouter>,
    )
    expect(screen.queryAllByRole('link', { name: 'Open source space' })).toHaveLength(count)
  },
)
