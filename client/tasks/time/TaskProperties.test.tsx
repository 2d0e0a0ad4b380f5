import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { type TaskDetail, TaskDetailContext } from '#client/tasks/detail/taskDetail.ts'
import TaskTime from '#client/tasks/time/TaskProperties.slot.tsx'

vi.mock('#client/core/session/sessionStore.ts', async importOriginal => ({
  ...(await importOriginal<object>()),
  getActiveWorkspaceId: () => 'own',
}))
vi.mock('#client/core/data/useRecords.ts', () => ({ useRecords: () => ({ records: [] }) }))

test.each([
  ['own', 1],
  ['partner', 0],
])('time is logged on tasks of one’s own workspace: %s', (workspace_id, offered) => {
  const detail = { task: { id: 'tent', workspace_id }, capabilities: { canLogTime: true } } as unknown as TaskDetail
  render(
    // Around a place of a partner, this is the partner's.
    <WorkspaceAccessContext value={{ workspace: { id: workspace_id } } as CurrentAccess}>
      <TaskDetailContext value={detail}>
        <TaskTime />
      </TaskDetailContext>
    </WorkspaceAccessContext>,
  )
  expect(screen.queryAllByRole('button', { name: 'Log time' })).toHaveLength(offered)
})
