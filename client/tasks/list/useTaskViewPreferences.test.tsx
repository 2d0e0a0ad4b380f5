import { act, renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useTaskViewPreferences } from '#client/tasks/list/useTaskViewPreferences.ts'

vi.mock('#client/core/session/useAuth.ts', () => ({ useAuth: () => ({ user: null }) }))

const open = (scope: string, defaults?: object) =>
  renderHook(props => useTaskViewPreferences(scope, props), { initialProps: defaults })

test('what somebody tries out is gone when they leave, unless they keep it', () => {
  const page = open('list:a')
  const dialog = open('list:a')
  act(() => page.result.current[1]({ autoSave: false }))
  act(() => page.result.current[1]({ groupBy: 'none' }))
  expect(dialog.result.current[0].groupBy).toBe('none')
  page.unmount()
  dialog.unmount()

  const again = open('list:a')
  expect(again.result.current[0]).toMatchObject({ groupBy: 'status', autoSave: false })
  act(() => again.result.current[1]({ groupBy: 'none' }))
  act(() => again.result.current[1]({ autoSave: false }))
  again.unmount()
  expect(open('list:a').result.current[0]).toMatchObject({ groupBy: 'none', autoSave: false })
})

test('a saved view that was changed since shows as it was saved, with what is the person’s alone', () => {
  const saved = { sortField: 'due', updatedAt: Date.now() + 60_000 }
  const { result, rerender } = open('view:a', saved)
  act(() => result.current[1]({ sortField: 'name', pinnedViewIds: ['b'] }))
  expect(result.current[0]).toMatchObject({ sortField: 'name', pinnedViewIds: ['b'] })
  rerender({ sortField: 'priority', updatedAt: saved.updatedAt + 60_000 })
  expect(result.current[0]).toMatchObject({ sortField: 'priority', pinnedViewIds: ['b'] })
})
