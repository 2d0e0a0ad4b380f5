import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import InboxApproval from '#client/documents/docs/InboxApproval.slot.tsx'

test('whoever was asked about a document that is closed to them now reads that nobody waits for them', async () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const metadata = { doc_id: 'terms', approval_id: 'asked' }
  const item = { type: 'DOC_APPROVAL', metadata, awaits_decision: false }
  render(<InboxApproval item={item as never} words="Terms" />, { wrapper: MemoryRouter })
  expect(await screen.findByText(/Nobody waits for you/)).toBeTruthy()
  expect(screen.getByText('Terms')).toBeTruthy()
})
