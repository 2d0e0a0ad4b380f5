import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { moveTask } from '#client/core/tasks/taskWrites.ts'
import { changeTask } from '#client/tasks/data.ts'
import { moveTaskTo } from '#client/tasks/shared/moveTaskTo.tsx'
import type { RecordOf } from '#common/core/records.ts'

const { sprints } = vi.hoisted(() => ({ sprints: { now: 'active', last: 'finished' } as Record<string, string> }))
vi.mock('#client/core/data/entities.ts', () => ({
  entities: { Sprint: { get: async (id: string) => ({ id, status: sprints[id] }) } },
}))
vi.mock('#client/core/tasks/taskWrites.ts', () => ({ moveTask: vi.fn<typeof moveTask>() }))
vi.mock('#client/tasks/data.ts', () => ({ changeTask: vi.fn<typeof changeTask>() }))

test.each([
  { sprint_id: 'now', back: { sprint_id: 'now' } },
  { sprint_id: 'last', back: {} }, // which takes no more tasks
])('a task that was moved to another space comes back into its sprint if that still runs: $sprint_id', async each => {
  const { sprint_id, back } = each
  const place = { list_id: 'shop', parent_task_id: null, status: 'review', priority: 'high' }
  const task = { id: 'flyer', ...place, sprint_id } as RecordOf<'Task'>
  const moved = { ...task, list_id: 'press', status: 'todo', sprint_id: null }
  vi.spyOn(recordStore, 'find').mockReturnValue(task)
  vi.mocked(moveTask).mockResolvedValue({ task: moved } as Awaited<ReturnType<typeof moveTask>>)
  const { action } = await moveTaskTo('flyer', { workspaceId: 'workspace', listId: 'press' })
  render(action)
  fireEvent.click(screen.getByRole('button', { name: 'Undo' }))
  await waitFor(() => expect(changeTask).toHaveBeenLastCalledWith(moved, { ...place, ...back }))
})
