import { expect, test } from 'vitest'
import { currentCall } from '#client/calls/shared/currentCall.ts'
import { isCallOrUploadRunning } from '#client/core/navigation/appShellHolds.ts'

test('no update and no other app takes the page away from somebody in a call', () => {
  currentCall.set({ uiState: 'ENTERING', isVideo: false, label: 'Bea' })
  currentCall.set({ uiState: 'IN_CALL', isVideo: false, label: 'Bea' })
  expect(isCallOrUploadRunning()).toBe(true)
  currentCall.set(null)
  expect(isCallOrUploadRunning()).toBe(false)
})
