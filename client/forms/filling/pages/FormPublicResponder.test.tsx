import { fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import FormPublicResponder from '#client/forms/filling/pages/FormPublicResponder.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { FormElement } from '#common/forms/schema.ts'

function open(version: string, elements: FormElement[]) {
  const schema_json = { title: 'Charter', pages: [{ id: 'page', title: '', elements }], settings: {} }
  const data = { form: { id: 'charter', name: 'Charter' }, version: { id: version, schema_json } }
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data } })
  const element = (
    <AuthContext value={{} as Auth}>
      <AppDialogsProvider>
        <FormPublicResponder />
      </AppDialogsProvider>
    </AuthContext>
  )
  const router = createMemoryRouter([{ path: '*', element }], { initialEntries: ['/?formId=charter'] })
  return render(<RouterProvider router={router} />)
}

test('what a visitor has typed is there after the form was published anew, but for questions of another kind', async () => {
  const name = { id: 'name', type: 'TEXT', label: 'Name' } as const
  const crew = { id: 'crew', label: 'Crew' }
  const { unmount } = open('first', [name, { ...crew, type: 'TEXT' }])
  fireEvent.change(await screen.findByLabelText('Name'), { target: { value: 'Leila' } })
  fireEvent.change(screen.getByLabelText('Crew'), { target: { value: 'Sara' } })
  unmount()
  open('second', [name, { ...crew, type: 'TEXTAREA' }])
  expect((await screen.findByLabelText<HTMLInputElement>('Name')).value).toBe('Leila')
  expect(screen.getByLabelText<HTMLTextAreaElement>('Crew').value).toBe('')
})

test('nothing that the form offers no more keeps a visitor from sending it', async () => {
  const boats = { id: 'boats', type: 'CHECKBOX_GROUP', label: 'Boats' } as const
  const request = vi.spyOn(httpClient, 'request')
  const { unmount } = open('first', [{ ...boats, options: ['Sloop', 'Yawl'] }])
  fireEvent.click(await screen.findByRole('checkbox', { name: 'Sloop' }))
  unmount()
  open('second', [{ ...boats, options: ['Sloops', 'Yawl'] }])
  fireEvent.click(await screen.findByRole('checkbox', { name: 'Yawl' }))
  fireEvent.click(screen.getByRole('button', { name: 'Submit' }))
  const sent = () => request.mock.calls.find(([{ url }]) => url.includes('submitForm'))
  await vi.waitFor(() => expect(sent()?.[0].data).toMatchObject({ answers: { boats: ['Yawl'] } }))
})
