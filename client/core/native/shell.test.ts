/*
 * Checks how the page tells browsers, phones and desktop shells apart by stubbing the globals that
 * each one brings.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { appleHandler, isWindowsDesktopShell, phonePlatform, shellPlugin } from '#client/core/native/shell.ts'
import { isNativeShell } from '#client/core/session/isNativeShell.ts'

afterEach(() => vi.unstubAllGlobals())

const host = Object.assign(new EventTarget(), { postMessage: () => {} })
const minimize = async () => {}

// The answers are, in order: any shell, the phone's system, the Windows shell. A `webview` alone
// is not enough for Windows, as the user agent has to name the shell too.
test.each([
  ['a browser', {}, [false, null, false]],
  ['a browser that has a window to its own host', { chrome: { webview: host } }, [false, null, false]],
  ['a phone', { riridaShell: { platform: 'ios', plugins: { RiridaApp: { minimize } } } }, [true, 'ios', false]],
  ['an Apple desktop', { webkit: { messageHandlers: { riridaWidgets: {} } } }, [true, null, false]],
  [
    'a Windows desktop',
    { chrome: { webview: host }, navigator: { userAgent: 'Browser/1 RiridaDesktopFiles/3' } },
    [true, null, true],
  ],
])('the page knows that it runs in %s', (_, globals, answers) => {
  for (const [name, value] of Object.entries(globals)) vi.stubGlobal(name, value)
  expect([isNativeShell(), phonePlatform(), isWindowsDesktopShell()]).toEqual(answers)
  expect(shellPlugin('RiridaApp')?.minimize).toBe('riridaShell' in globals ? minimize : undefined)
  // Null even in the rows with a shell: the phone offers only `RiridaApp`, and the Apple desktop
  // only `riridaWidgets`.
  expect([shellPlugin('RiridaCalls'), appleHandler('riridaTransferActivity')]).toEqual([null, null])
})
