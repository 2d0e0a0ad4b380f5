import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { useReport } from '#client/planning/shared/useReport.ts'

interface Answer {
  total: number
  rows: string[]
}

/** Reads two of these at a time. */
function open(work: string[], isRefused = () => false) {
  const pages = {
    read: vi.fn<(offset: number) => Promise<Answer>>(offset =>
      isRefused()
        ? Promise.reject(new RequestError('No', undefined, undefined, { status: 403, data: {} }))
        : Promise.resolve({ total: work.length, rows: work.slice(offset, offset + 2) }),
    ),
    count: ({ rows }: Answer) => rows.length,
    join: (before: Answer, next: Answer) => ({ ...next, rows: [...before.rows, ...next.rows] }),
  }
  return { pages, ...renderHook(({ key }) => useReport(key, pages), { initialProps: { key: 'all' } }) }
}

test('whoever has looked further down keeps that in sight when the work changes', async () => {
  const work = ['mast', 'sail', 'rope', 'oar', 'flag']
  const { result, pages } = open(work)
  await vi.waitFor(() => expect(result.current.answer?.rows).toEqual(['mast', 'sail']))
  await act(() => result.current.loadMore())
  expect(result.current.answer?.rows).toEqual(['mast', 'sail', 'rope', 'oar'])

  work[0] = 'new mast'
  const reads = pages.read.mock.calls.length
  act(() => emitEntityChange('Comment', 'updated', { id: 'c' }))
  act(() => emitEntityChange('Task', 'updated', { id: 't' }, null, { phase: 'optimistic' }))
  for (const id of ['t', 'u']) act(() => emitEntityChange('Task', 'updated', { id }))
  await vi.waitFor(() => expect(result.current.answer?.rows).toEqual(['new mast', 'sail', 'rope', 'oar']))
  expect(pages.read.mock.calls.length - reads).toBe(2)
})

test('a new question leaves the old answer in sight until it is answered, and a refusal takes it away', async () => {
  let isClosed = false
  const { result, rerender } = open(['mast'], () => isClosed)
  await vi.waitFor(() => expect(result.current.answer?.rows).toEqual(['mast']))
  rerender({ key: 'overdue' })
  expect(result.current).toMatchObject({ answer: { rows: ['mast'] }, isOld: true })
  await vi.waitFor(() => expect(result.current.isOld).toBe(false))
  isClosed = true
  act(() => result.current.reload())
  await vi.waitFor(() => expect(result.current).toMatchObject({ isDenied: true, answer: undefined }))
})
