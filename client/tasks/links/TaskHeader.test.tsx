import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { type TaskDetail, TaskDetailContext } from '#client/tasks/detail/taskDetail.ts'
import TaskHeader from '#client/tasks/links/TaskHeader.slot.tsx'

test('an open task names only those for which it waits by what the server says, also to the keyboard', async () => {
  httpClient.transport = async ({ url }) => {
    // The other one lies in an archived list.
    if (url.endsWith('/entities/Task/roof/blockers'))
      return { status: 200, data: { blocked: true, blockers: [{ id: 'walls', title: 'Walls' }] } }
    const isTask = url.includes('/entities/Task')
    const links = ['walls', 'cellar'].map(id => ({ id: `roof ${id}`, task_id: 'roof', depends_on_task_id: id }))
    const tasks = ['walls', 'cellar'].map(id => ({ id, title: id }))
    return { status: 200, data: url.includes('/entities/Dependency') ? links : isTask ? tasks : [] }
  }
  const task = { id: 'roof', title: 'Roof', workspace_id: 'workspace', blocker_count: 1 }
  render(
    <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
      <TaskDetailContext value={{ task, showTab() {} } as unknown as TaskDetail}>
        <TaskHeader />
      </TaskDetailContext>
    </AuthContext>,
  )
  const badge = screen.getByRole('button', { name: 'Blocked' })
  fireEvent.focus(badge)
  await expect.poll(() => badge.getAttribute('aria-description')).toBe('Waiting on:\nWalls')
})
