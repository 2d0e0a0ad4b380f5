import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AssignedField } from '#client/forms/workflow/AssignedField.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
})

test('an answer with files is sent once all of them have arrived', async () => {
  const sent: unknown[] = []
  let arrive = () => {}
  httpClient.transport = async ({ data }) => {
    const file = data instanceof FormData && (data.get('file') as File)
    if (!file) {
      sent.push(data)
      return { status: 200, data: { data: { id: 'response' } } }
    }
    if (file.name === 'cellar.txt') await new Promise<void>(resolve => (arrive = resolve))
    return {
      status: 200,
      data: { id: file.name, file_url: `/api/uploads/platform/${file.name}`, file_name: file.name },
    }
  }
  await import('#client/forms/shared/controls/FileControl.tsx')
  const onDone = vi.fn<() => void>()
  const element = { id: 'photos', type: 'FILE', label: 'Photos' } as const
  await act(async () =>
    render(
      <MemoryRouter>
        <AppDialogsProvider>
          <AssignedField assignment={{ id: 'asked' }} element={element} revision={1} onDone={onDone} />
        </AppDialogsProvider>
      </MemoryRouter>,
    ),
  )
  const input = document.querySelector('input[type=file]')!
  const files = ['roof.txt', 'cellar.txt'].map(name => new File(['x'], name, { type: 'text/plain' }))
  fireEvent.change(input, { target: { files } })
  const submit = screen.getByRole('button', { name: 'Submit' })
  await vi.waitFor(() => expect(submit).toHaveProperty('disabled', false))
  fireEvent.click(submit)
  await vi.waitFor(() => expect(submit.getAttribute('aria-busy')).toBe('true'))
  expect(sent).toEqual([])
  arrive()
  await vi.waitFor(() => expect(onDone).toHaveBeenCalled())
  expect(JSON.stringify(sent)).toMatch(/roof.txt.*cellar.txt/)
})
