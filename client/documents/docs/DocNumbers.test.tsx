import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { DocNumbers } from '#client/documents/docs/DocNumbers.tsx'
import { docText } from '#client/documents/docs/docTexts.ts'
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

test('the text that gets a number, and stays as it is, is the one that its writer sees', async () => {
  const doc = {
    id: 'deed',
    workspace_id: 'w',
    title: 'Deed',
    body_rich: '<p>30 days</p>',
    revision: 1,
  } as RecordOf<'Doc'>
  const answers: Record<string, object> = {
    readRegistration: { registrations: [], subject: { revision: 1 } },
    updateDoc: { doc: { ...doc, body_rich: '<p>45 days</p>', revision: 2 } },
  }
  const request = vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    const name = url.split('/').at(-1)!
    return { data: { data: answers[name] ?? (name === 'readOwnLevel' ? 'EDIT' : { setupReady: true, series: [] }) } }
  })
  docText(doc.id).set({ typed: { title: 'Deed', body: '<p>45 days</p>', base: 1 } })
  render(<DocNumbers doc={doc} mayEdit />, { wrapper: MemoryRouter })
  fireEvent.click(await screen.findByRole('button', { name: 'Register number' }))
  await screen.findByRole('dialog', { name: 'Register number' })
  const saved = request.mock.calls.find(([{ url }]) => url.endsWith('updateDoc'))
  expect(saved?.[0]).toMatchObject({ data: { body_rich: '<p>45 days</p>' } })
  expect(docText(doc.id).getSnapshot().typed).toBeUndefined()
})
