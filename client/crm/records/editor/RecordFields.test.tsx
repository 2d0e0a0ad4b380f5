import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RecordFields } from '#client/crm/records/editor/RecordFields.tsx'
import { toTyped } from '#client/crm/records/editor/typedRecord.ts'

test('queues that could not be read are not said to be missing', async () => {
  vi.spyOn(httpClient, 'request').mockRejectedValue(new Error('The garden is closed.'))
  render(<RecordFields kind="TICKET" values={toTyped('TICKET')} onChange={() => {}} />, { wrapper: MemoryRouter })
  expect(await screen.findByText('The garden is closed.')).toBeTruthy()
  expect(screen.queryByText(/Tickets need/)).toBeNull()
})
