import { expect, test } from 'vitest'
import { currentCall } from '#client/calls/shared/currentCall.ts'
import { isAppShellHeld } from '#client/core/navigation/appShellHolds.ts'

test('no update and no other app takes the page away from somebody in a call', () => {
  currentCall.set({ uiState: 'ENTERING', isVideo: false, label: 'Bea' })
  currentCall.set({ uiState: 'IN_CALL', isVideo: false, label: 'Bea' })
  expect(isAppShellHeld()).toBe(true)
  currentCall.set(null)
  expect(isAppShellHeld()).toBe(false)
})
