import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { useNewTask } from '#client/tasks/create/useNewTask.ts'

test('what a message has filled in is nobody’s typing, and what somebody makes of it is', () => {
  const values = { title: 'Buy a tent', description: 'From channel: Camping' }
  const { result } = renderHook(() => useNewTask({ workspaceId: 'w', values }))
  const wasWritten = result.current.isWritten
  act(() => result.current.change({ title: 'Buy two tents' }))
  expect([wasWritten, result.current.isWritten]).toEqual([false, true])
  act(() => result.current.clear())
  expect([result.current.task.title, result.current.isWritten]).toEqual(['Buy a tent', false])
})
