import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { forgetSessionUser, rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { useToast } from '#client/ui/feedback/toast.ts'
import type { RecordOf } from '#common/core/records.ts'

const user = { id: 'ada', email: 'ada@example.com' }
const task = { id: 't', workspace_id: 'w', title: 'Tent', status: 'todo', record_revision: '1' } as RecordOf<'Task'>
const { transport } = httpClient
/** What the server stores when somebody wants a status. */
let stored: (wanted: string) => string

beforeEach(() => {
  rememberSessionUser(user as never)
  setActiveWorkspaceId('w')
  let revision = 1
  httpClient.transport = async config => {
    const { patch } = JSON.parse(config.data)
    const data = {
      status: 'APPLIED',
      replicated: true,
      task: { ...task, status: stored(patch.status), record_revision: String(++revision) },
    }
    return { status: 200, data }
  }
})
afterEach(() => {
  forgetSessionUser()
  httpClient.transport = transport
})

function Providers({ children }: { children: ReactNode }) {
  return (
    <AuthContext value={{ user } as unknown as Auth}>
      <WorkspaceAccessContext value={{ permissions: { '*': true }, canEditTasks: true } as unknown as CurrentAccess}>
        <AppDialogsProvider>{children}</AppDialogsProvider>
      </WorkspaceAccessContext>
    </AuthContext>
  )
}
const start = () =>
  renderHook(() => ({ edit: useTaskFieldEdits(), toasts: useToast().toasts }), { wrapper: Providers }).result

test('whoever clicks quickly through the statuses hears nothing, and the last one holds', async () => {
  stored = wanted => wanted
  const { current } = start()
  const saved = await Promise.all(['review', 'done', 'in_progress'].map(status => current.edit(task, { status })))
  expect(saved.at(-1)).toMatchObject({ status: 'in_progress' })
  expect(start().current.toasts).toEqual([])
})

test('a status that the list has lost meanwhile is not said to be saved', async () => {
  stored = () => 'todo'
  expect(await start().current.edit(task, { status: 'review' })).toBeNull()
  const [toast] = start().current.toasts
  expect(toast).toMatchObject({ title: 'Task update failed', description: 'The selected status was not saved.' })
})
