/*
 * Renders the hook against a replaced transport that records each query and knows a single task.
 * It checks that parents among the given tasks are not asked for, and that the map keeps its
 * identity.
 */
import { renderHook, waitFor } from '@testing-library/react'
import { expect, onTestFinished, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { useParentTitles } from '#client/tasks/rows/useParentTitles.ts'
import type { RecordOf } from '#common/core/records.ts'

test('it is known in which task a subtask lies, also if that task does not stand beside it', async () => {
  const { transport } = httpClient
  onTestFinished(() => void (httpClient.transport = transport))
  const asked: unknown[] = []
  httpClient.transport = async config => {
    asked.push(JSON.parse(config.data ?? '{}').query)
    return { status: 200, data: { rows: [{ id: 'trip', title: 'Trip' }], hasMore: false } }
  }
  // The parent of "print" is in this list and that of "draft" is not, so one search for "trip" is
  // enough.
  const tasks = [
    { id: 'draft', title: 'Draft', parent_task_id: 'trip' },
    { id: 'print', title: 'Print', parent_task_id: 'draft' },
  ] as RecordOf<'Task'>[]
  const { result, rerender } = renderHook(useParentTitles, { initialProps: tasks })
  const titles = { draft: 'Draft', trip: 'Trip' }
  await waitFor(() => expect(Object.fromEntries(result.current)).toEqual(titles))
  expect(asked).toEqual([{ id: 'trip' }])
  const before = result.current
  // New task objects with another status, but ids and titles are as before.
  rerender(tasks.map(task => ({ ...task, status: 'done' })))
  expect(result.current).toBe(before) // else every row would be drawn again
})
