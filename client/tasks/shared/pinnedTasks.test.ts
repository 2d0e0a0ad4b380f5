import { act, renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { useHiddenSpaces, usePinnedSpaces } from '#client/spaces/shared/treePreferences.ts'
import { usePinnedTasks } from '#client/tasks/shared/pinnedTasks.ts'

test('whoever signs out finds what they have pinned and hidden again, and no title stays on the device', async () => {
  const { result } = renderHook(() => ({
    tasks: usePinnedTasks('studio'),
    pinnedSpaces: usePinnedSpaces('studio'),
    hiddenSpaces: useHiddenSpaces('studio'),
  }))
  act(() => {
    result.current.tasks.setTaskPinned({ id: 'tent', title: 'Secret tent' }, true)
    result.current.pinnedSpaces[1](() => ['garden'])
    result.current.hiddenSpaces[1](() => ['attic'])
  })
  await act(() => runAccountCleanups({ accountId: getAccountId(), byChoice: true }))
  const { tasks, pinnedSpaces, hiddenSpaces } = result.current
  expect([tasks.pinned.map(({ id }) => id), pinnedSpaces[0], hiddenSpaces[0]]).toEqual([
    ['tent'],
    ['garden'],
    ['attic'],
  ])
  expect(JSON.stringify(Object.values(localStorage))).not.toContain('Secret')
})
