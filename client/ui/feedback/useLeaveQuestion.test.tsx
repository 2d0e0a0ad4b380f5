import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { BrowserRouter } from 'react-router'
import { afterEach, expect, test } from 'vitest'
import { navigateToAppLink } from '#client/core/navigation/deepLinks.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'

afterEach(() => history.replaceState(null, '', '/'))

function UnsavedForm() {
  useLeaveQuestion(true)
  return null
}

test('a link from outside, such as of a notification, asks before it takes the place of what is not saved', async () => {
  history.replaceState({ idx: 1 }, '', '/Forms')
  render(
    <BrowserRouter>
      <AppDialogsProvider>
        <UnsavedForm />
      </AppDialogsProvider>
    </BrowserRouter>,
  )
  const answer = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }))
  expect(navigateToAppLink('/Chat?channel=harbour')).toBe(true)
  await answer('Stay here')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(location.pathname).toBe('/Forms')

  expect(navigateToAppLink('/TaskPermalink?task_id=boat')).toBe(true) // it opens over the page
  expect(location.pathname).toBe('/TaskPermalink')
  expect(navigateToAppLink('/Chat')).toBe(true)
  await answer('Leave')
  await waitFor(() => expect(location.pathname).toBe('/Chat'))
})
