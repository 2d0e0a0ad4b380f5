import { render, screen } from '@testing-library/react'
import type { ComponentProps } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { TaskFamily } from '#client/tasks/rows/TaskFamily.tsx'
import { TaskTableContext } from '#client/tasks/TaskTable.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'

vi.mock('#client/core/data/useRecords.ts', () => ({ useRecords: () => ({ records: [] }) }))

type Table = ComponentProps<typeof TaskTableContext>['value']

test.each([false, true])('a task that waits for another one says so in a list; on a phone: %s', isPhone => {
  const table = { isPhone, fields: [], columns: ['name'], customFields: [], placeOf: () => ({ statuses: [] }) }
  const draw = (task: Partial<RecordOf<'Task'>>) => (
    <TaskFamily task={{ id: 'roof', title: 'Roof', ...task } as RecordOf<'Task'>} />
  )
  render(
    <MemoryRouter>
      <AuthContext value={{ user: null } as Auth}>
        <WorkspaceAccessContext value={{ permissions: {} } as CurrentAccess}>
          <AppDialogsProvider>
            <TaskTableContext value={table as unknown as Table}>
              {draw({ blocker_count: 1 })}
              {draw({ blocker_count: 1, is_completed: true })}
            </TaskTableContext>
          </AppDialogsProvider>
        </WorkspaceAccessContext>
      </AuthContext>
    </MemoryRouter>,
  )
  expect(screen.getAllByText('Blocked')).toHaveLength(1)
})
