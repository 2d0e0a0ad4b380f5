import { afterEach, expect, test, vi } from 'vitest'
import { acquireAppShellHold } from '#client/core/navigation/appShellHolds.ts'
import { createAppUpdate, isMissingAssetError, isStaleAssetError } from '#client/core/navigation/appUpdate.ts'

afterEach(() => sessionStorage.clear())

test.each([
  ['Failed to fetch dynamically imported module: stale Ririda asset', 'stale'],
  ["The requested module './a.js' does not provide an export named 'b'", 'stale'],
  ['Failed to fetch dynamically imported module: https://work.example/assets/a.js', 'missing'],
  ['error loading dynamically imported module: https://work.example/assets/a.js', 'missing'],
  ['Unable to preload CSS for /assets/a.css', 'missing'],
  ['x is undefined', ''],
])('"%s" says that a part is %s', (message, kind) => {
  const error = new Error(message)
  expect([isStaleAssetError(error), isMissingAssetError(error)]).toEqual([kind === 'stale', kind === 'missing'])
})

test('a newer build waits until the person leaves the page, and for the end of a call', () => {
  const reload = vi.fn<() => void>()
  let now = 1_000_000
  const update = createAppUpdate(reload, () => now)
  update.enterPage('/Lists')
  update.requestSafeReload()
  update.enterPage('/Lists')
  const hangUp = acquireAppShellHold()
  update.enterPage('/Chat')
  expect(reload).not.toHaveBeenCalled()
  hangUp()
  update.enterPage('/Inbox')
  now += 30_000 // it has not helped
  update.enterPage('/Lists')
  expect(reload).toHaveBeenCalledOnce()
})
