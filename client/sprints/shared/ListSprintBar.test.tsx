import { render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import ListSprintBar from '#client/sprints/shared/ListSprintBar.tsx'
import type { RecordOf } from '#common/core/records.ts'

const closed = { id: 'one', goal: 'Float', start: '2025-01-01', end: '2025-01-10', closed_at: '2025-01-10' }
const { closed_at: _, ...running } = closed

test.for([
  [true, closed, 'Start sprint'],
  [true, running, 'Plan or close'],
  [false, closed, 'Sprints of this list'],
  [false, running, 'Sprints of this list'],
] as const)(
  'with the right to manage lists: %j, a list whose last sprint is %j offers “%s”',
  ([canManageLists, cycle, name]) => {
    const list = { id: 'jobs', sprint_cycles: [cycle] } as unknown as RecordOf<'List'>
    render(
      <WorkspaceAccessContext value={{ canManageLists } as CurrentAccess}>
        <ListSprintBar list={list} onNarrow={() => {}} />
      </WorkspaceAccessContext>,
    )
    expect(screen.getByRole('button').textContent).toBe(name)
  },
)
