import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { BrowserRouter, Link } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { FormBuilder } from '#client/forms/shared/FormBuilder.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

afterEach(() => history.replaceState(null, '', '/'))

test('whoever leaves the form of a process, by “Back” or for another process, is asked before changes are lost', async () => {
  history.replaceState({ idx: 1 }, '', '/OfficeAutomation?process=new')
  const close = vi.fn<() => void>()
  render(
    <BrowserRouter>
      <AppDialogsProvider>
        <Link to="?process=other">Other process</Link>
        <AuthContext value={{ isLoadingAuth: false, user: { email: 'ada@example.com' } } as unknown as Auth}>
          <FormBuilder
            processDraft={{ schema: { title: 'Purchase', pages: [] }, language: 'en' }}
            onSaveProcessForm={() => {}}
            onCloseProcessForm={close}
          />
        </AuthContext>
      </AppDialogsProvider>
    </BrowserRouter>,
  )
  const answer = async (name: string) => {
    fireEvent.click(await screen.findByRole('button', { name }))
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  }
  fireEvent.click(screen.getByRole('button', { name: 'Number' }))
  fireEvent.click(screen.getByText('Other process'))
  await answer('Stay here')
  expect(location.search).toBe('?process=new')
  fireEvent.click(screen.getByRole('button', { name: 'Back' }))
  await answer('Stay here')
  expect(close).not.toHaveBeenCalled()

  fireEvent.click(screen.getByRole('button', { name: 'Back' }))
  await answer('Leave')
  expect(close).toHaveBeenCalledOnce()
})
