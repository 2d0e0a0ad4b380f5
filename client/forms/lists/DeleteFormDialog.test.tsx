import { fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { DeleteFormDialog } from '#client/forms/lists/DeleteFormDialog.tsx'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
})

test('whoever wants to delete a form reads how many responses go with it, and can archive it instead', async () => {
  const changed: unknown[] = []
  httpClient.transport = async ({ url, method, data }) => {
    if (url?.endsWith('/countFormResponses')) return { status: 200, data: { data: { responses: 12, requests: 1 } } }
    changed.push([method?.toUpperCase(), data])
    return { status: 200, data: { id: 'letters', is_archived: true } }
  }
  const onClose = vi.fn<() => void>()
  render(<DeleteFormDialog form={{ id: 'letters', name: 'Letters' }} onClose={onClose} />)
  await screen.findByText(/Its 12 responses are deleted with it\. If you archive it, they stay\. One person was asked/)
  fireEvent.click(screen.getByRole('button', { name: 'Archive form' }))
  await vi.waitFor(() => expect(onClose).toHaveBeenCalled())
  expect(JSON.stringify(changed)).toContain('is_archived')
  expect(JSON.stringify(changed)).not.toContain('DELETE')
})
