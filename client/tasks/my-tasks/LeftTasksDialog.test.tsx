import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import LeftTasksDialog from '#client/tasks/my-tasks/LeftTasksDialog.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

const tom = vi.hoisted(() => ({ email: 'tom@x.org', name: 'Tom', is_active_workspace_member: false }))
vi.mock('#client/core/data/useRecords.ts', () => ({ useRecords: () => ({ records: [{ id: 'tent', title: 'Tent' }] }) }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ everybody: [tom], colleagues: [] }),
}))

test('the tasks of somebody who has left are given away, unless they are back', () => {
  const open = () =>
    render(
      <AuthContext value={{ user: { email: 'ada@x.org' } } as Auth}>
        <AppDialogsProvider>
          <LeftTasksDialog email="tom@x.org" onClose={() => {}} />
        </AppDialogsProvider>
      </AuthContext>,
    )
  const { unmount } = open()
  expect(screen.getByRole('checkbox', { name: 'Tent' })).toBeTruthy()
  unmount()
  tom.is_active_workspace_member = true
  open()
  expect(screen.getByText('Tom is back and can see to them again.')).toBeTruthy()
  expect(screen.queryByRole('checkbox')).toBeNull()
})
