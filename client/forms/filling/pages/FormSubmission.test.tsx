import { fireEvent, render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import FormSubmission from '#client/forms/filling/pages/FormSubmission.tsx'

test('whoever is asked for two offers says first which one they fill in', async () => {
  const requests = ['Roof A', 'Roof B'].map((instruction, at) => ({
    id: `request-${at}`,
    instruction,
    created_date: '2026-01-01T08:00:00.000Z',
  }))
  const schema_json = { title: 'Offer', pages: [{ id: 'page', title: '', elements: [] }], settings: {} }
  const data = { form: { id: 'offer', name: 'Offer' }, version: { id: 'first', schema_json }, requests }
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data } })
  const element = (
    <AuthContext value={{} as Auth}>
      <FormSubmission />
    </AuthContext>
  )
  const router = createMemoryRouter([{ path: '*', element }], { initialEntries: ['/FormSubmission?formId=offer'] })
  render(<RouterProvider router={router} />)
  fireEvent.click(await screen.findByRole('link', { name: /Roof B/ }))
  expect(router.state.location.search).toBe('?assignmentId=request-1')
})
