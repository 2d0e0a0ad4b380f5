/*
 * Checks that two pickers tell a failed read apart from an empty one. One test runs for templates
 * and for products: the first request fails, the server's message must be on screen without the
 * empty text, and after a retry the empty text must appear.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { MessageTemplatePicker } from '#client/crm/messaging/templates/MessageTemplatePicker.tsx'
import { ProductPicker } from '#client/crm/products/shared/ProductPicker.tsx'

test.each([
  ['templates', 'There are no templates yet.', <MessageTemplatePicker key="" onChoose={() => {}} />],
  ['products', 'No product fits.', <ProductPicker key="" onChoose={() => {}} />],
])('nobody reads that there are no %s when these could not be read', async (_, none, picker) => {
  // The mock reads this at the time of each request, so one spy can fail first and answer with an
  // empty list later.
  let isBroken = true
  vi.spyOn(httpClient, 'request').mockImplementation(async () => {
    if (!isBroken) return { data: [] }
    const message = 'The server is being repaired.'
    throw new RequestError(message, 'ERR_BAD_REQUEST', undefined, { status: 409, data: { message } })
  })
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>{picker}</AuthContext>
    </MemoryRouter>,
  )
  // 'No product fits.' begins with 'No' and leads to the combobox; 'There are no templates yet.'
  // does not, and leads to the button.
  const trigger = screen.getByRole(none.startsWith('No') ? 'combobox' : 'button')
  fireEvent.keyDown(trigger, { key: 'Enter' })
  if (!screen.queryByText('Loading…')) fireEvent.click(trigger)
  await screen.findByText('The server is being repaired.')
  expect(screen.queryByText(none)).toBeNull()
  // This has to come before the click, or the repeated request would fail as well.
  isBroken = false
  fireEvent.click(screen.getByText('Try again'))
  await screen.findByText(none)
})
