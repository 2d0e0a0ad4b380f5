import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import TaskFieldMenu from '#client/tasks/actions/TaskFieldMenu.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'

const people = ['ada', 'bea'].map(name => ({ name, email: `${name}@example.com` }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ members: people, everybody: people }),
}))

test.each([
  [true, 'ada', /put the task into a list first, with “Move…”/],
  [false, 'ada bea', undefined],
])('a task can be given to those who can see it; personal: %s', async (personal_list, offered, why) => {
  const task = { id: 'tent', title: 'Tent', personal_list } as RecordOf<'Task'>
  render(
    <AuthContext value={{ user: people[0] } as unknown as Auth}>
      <WorkspaceAccessContext value={{ permissions: {} } as CurrentAccess}>
        <AppDialogsProvider>
          <TaskFieldMenu task={task} field="assignee_emails" at={{ x: 0, y: 0 }} onClose={() => {}} />
        </AppDialogsProvider>
      </WorkspaceAccessContext>
    </AuthContext>,
  )
  const options = await screen.findAllByRole('option')
  expect(options.map(option => option.querySelector('bdi')!.textContent).join(' ')).toBe(offered)
  expect(!!screen.queryByText(why ?? /Move…/)).toBe(personal_list)
})
