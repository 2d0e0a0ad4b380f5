/*
 * Checks, with a router in memory, which entries opening and closing a mail leave in the history
 * of the tab.
 */
import { act, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test } from 'vitest'
import { useEmailAddress } from '#client/email/mailbox/useEmailAddress.ts'

test('whoever has read some mails and closes them is one step from where they were before', async () => {
  let address!: ReturnType<typeof useEmailAddress>
  function Mails() {
    address = useEmailAddress('workspace')
    return null
  }
  const entries = ['/Home', '/WorkspaceEmail?workspace=workspace']
  const router = createMemoryRouter([{ path: '*', Component: Mails }], { initialEntries: entries })
  render(<RouterProvider router={router} />)
  // The first mail adds an entry and the second replaces it: Home, list, mail "two".
  for (const messageId of ['one', 'two']) await act(async () => address.open({ mailboxId: 'box', messageId }))
  expect(address.opened).toMatchObject({ messageId: 'two' })
  // Both calls come from one render. The second must do nothing, or two steps back would end at
  // /Home.
  await act(async () => {
    address.close()
    address.close()
  })
  expect([address.opened, router.state.location.pathname]).toEqual([null, '/WorkspaceEmail'])
  await act(() => router.navigate(-1))
  expect(router.state.location.pathname).toBe('/Home')

  // A mail reached by its link has no list beneath it, so closing replaces the entry instead of
  // going back.
  await act(() => router.navigate('/WorkspaceEmail?workspace=workspace&mailbox=box&message=one'))
  await act(async () => address.close())
  expect([address.opened, router.state.location.pathname]).toEqual([null, '/WorkspaceEmail'])
})
