/*
 * Passes a series of lists to `useSteady` and checks which records remain visible after each.
 */
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import type { RecordList } from '#client/core/data/useRecords.ts'
import { useSteady } from '#client/core/data/useSteady.ts'

test('what was found shows until the next search is answered, also with nothing', () => {
  // A new array each time, as the hook tells lists apart by the identity of `records`.
  const list = (names: string[], isLoading = false) =>
    ({ records: names.map(id => ({ id })), isLoading }) as RecordList<'Task'>
  const { result, rerender } = renderHook(useSteady<'Task'>, { initialProps: list([], true) })
  const shown = () => result.current.records.map(({ id }) => id).join()
  expect(result.current.isLoading).toBe(true)
  // Only a list that is both empty and loading is held back: `lamp` shows while it still loads,
  // and the empty list at the end counts as an answer.
  for (const [next, seen] of [
    [list(['tent']), 'tent'],
    [list([], true), 'tent'],
    [list(['lamp'], true), 'lamp'],
    [list([], true), 'lamp'],
    [list([]), ''],
  ] as const) {
    rerender(next)
    expect(shown()).toBe(seen)
  }
})
