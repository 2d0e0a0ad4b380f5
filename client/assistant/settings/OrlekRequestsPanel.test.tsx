import { render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { OrlekRequestsPanel } from '#client/assistant/settings/OrlekRequestsPanel.tsx'

const actions = [
  { type: 'create_document', title: 'Write the document “Oars”, for you alone:\nAll oars are dry.', payload: {} },
  { type: 'send_message', title: 'Write to Bea: They are dry', payload: {} },
]
const request = { id: 'oars', status: 'COMPLETED', created_date: '2027-01-01T09:00:00Z', actions }
const records = [request]
vi.mock('#client/core/data/useRecords.ts', () => ({ useRecords: () => ({ records }) }))

test('earlier requests are named without the documents that were written for them', () => {
  render(<OrlekRequestsPanel />)
  const name = 'Write the document “Oars”, for you alone: · Write to Bea: They are dry'
  expect(screen.getByRole('button', { name, hidden: true })).toBeTruthy()
})
