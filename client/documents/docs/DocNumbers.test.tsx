import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { DocNumbers } from '#client/documents/docs/DocNumbers.tsx'
import type { RecordOf } from '#common/core/records.ts'

test.each([
  ['whoever may only read or comment', false, []],
  ['whoever may change it', true, ['Correct', 'Register number']],
])('%s sees the numbers of a document, and is offered what they may do', async (_, mayEdit, offered) => {
  const numbers = {
    registrations: [{ seriesId: 'out', number: 'OUT-7', issued_at: '2026-03-07T10:00:00.000Z' }],
    subject: { revision: 2, corrects: 'before' },
  }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: { data: url.includes('readRegistration') ? numbers : { ready: true, setupReady: true, series: [] } },
  }))
  const doc = { id: `terms-${mayEdit}`, workspace_id: 'w' } as RecordOf<'Doc'>
  render(<DocNumbers doc={doc} mayEdit={mayEdit} />, { wrapper: MemoryRouter })
  await screen.findByText('OUT-7')
  await act(async () => {}) // also what the series say has come
  expect(['Correct', 'Register number'].filter(name => screen.queryByRole('button', { name }))).toEqual(offered)
})
