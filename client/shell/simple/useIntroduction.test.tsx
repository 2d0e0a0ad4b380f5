import { act, render } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { useIntroduction } from '#client/shell/simple/useIntroduction.ts'
import { ShellContext } from '#client/ui/frame/ShellContext.ts'

const ask = vi.hoisted(() => vi.fn<() => undefined>())
vi.mock(import('#client/ui/kit/createDialog.ts'), async original => ({
  ...(await original()),
  createDialog: () => Object.assign(() => ask(), { preload: () => new Promise<never>(() => {}) }),
}))
vi.mock(import('#client/core/navigation/pageRegistry.ts'), async original => ({
  ...(await original()),
  hasPage: () => true,
}))

function Page({ name }: { name: string }) {
  useIntroduction()
  return <div id="page" data-page={name} />
}

test('somebody new is asked for their view where a workspace opens, and not over a mailbox', () => {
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
  act(() => void vi.advanceTimersByTime(5000))
  expect(ask).not.toHaveBeenCalled()
  rerender(show('SimpleDashboard'))
  act(() => void vi.advanceTimersByTime(5000))
  expect(ask).toHaveBeenCalledOnce()
})
