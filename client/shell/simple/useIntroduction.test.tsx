import { act, render } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { useIntroduction } from '#client/shell/simple/useIntroduction.ts'
import { ShellContext } from '#client/ui/frame/ShellContext.ts'

const { ask, preload } = vi.hoisted(() => ({
  ask: vi.fn<() => undefined>(),
  preload: vi.fn<() => Promise<void>>(() => Promise.resolve()),
}))
vi.mock(import('#client/ui/kit/createDialog.ts'), async original => ({
  ...(await original()),
  createDialog: () => Object.assign(() => ask(), { preload }) as never,
}))
vi.mock(import('#client/core/navigation/pageRegistry.ts'), async original => ({
  ...(await original()),
  hasPage: () => true,
}))

function Page({ name }: { name: string }) {
  useIntroduction()
  return <div id="page" data-page={name} />
}

test('somebody new is asked for their view where a workspace opens, and not over a mailbox or another question', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const show = (name: string) => (
    <MemoryRouter>
      <AuthContext value={{ user: { id: 'ada', simple_view_available: true } } as Auth}>
        <ShellContext value={{ workspace: { id: 'workspace' } } as never}>
          <Page name={name} />
        </ShellContext>
      </AuthContext>
    </MemoryRouter>
  )
  const { rerender } = render(show('WorkspaceEmail'))
  await act(() => vi.advanceTimersByTimeAsync(5000))
  rerender(show('SimpleDashboard'))
  const invitation = document.createElement('div')
  invitation.role = 'dialog'
  preload.mockImplementationOnce(async () => document.body.append(invitation)) // it opens while the question is on its way
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(ask).not.toHaveBeenCalled()
  invitation.remove()
  await act(() => vi.advanceTimersByTimeAsync(5000))
  expect(ask).toHaveBeenCalledOnce()
})
