/*
 * Runs `startNativeShell` against a pretend shell in the global `riridaShell`. The listeners that
 * the page registers are kept in `tell`, so a test plays the phone by calling them, and what the
 * page does in answer is collected in order in `told`. `openPhone` has to be awaited first, since
 * `tell` is empty until then.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { startNativeShell } from '#client/core/native/startNativeShell.ts'

const root = document.documentElement
let told: string[]
let tell: Record<string, (detail: object) => void> = {}

/** A phone that tells what the page asks of it, and has been opened from a link. */
function openPhone(platform: string, url = '') {
  // The `theme-changed` listener stays on the window after its test, and `beforeEach` puts a new
  // array into `told`. Bound to its own array, an old phone can not add a second style to a later
  // test's list.
  const heard = told // an earlier test's phone still follows the theme
  const app = {
    async on(name: string, listener: (detail: object) => void) {
      tell[name] = listener
    },
    launchUrl: async () => ({ url }),
    minimize: async () => void heard.push('minimize'),
  }
  const setStyle = async ({ style }: { style: string }) => void heard.push(style)
  vi.stubGlobal('riridaShell', { platform, plugins: { RiridaApp: app, RiridaStatusBar: { setStyle } } })
  return startNativeShell()
}

const note = ({ type }: Event) => void told.push(type)
const events = ['ririda:native-app-state', 'focus', 'resize', 'popstate']

beforeEach(() => {
  told = []
  tell = {}
  window.history.replaceState(null, '', '/')
  for (const name of events) window.addEventListener(name, note)
})
afterEach(() => {
  for (const name of events) window.removeEventListener(name, note)
  // A theme left on the root would be painted at the next start, and `told` would no longer begin
  // empty.
  for (const name of ['data-native-platform', 'data-native-active', 'data-resolved-theme']) root.removeAttribute(name)
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('a browser is left as it is', async () => {
  await startNativeShell()
  expect(root.dataset.nativePlatform).toBeUndefined()
})

test('links that start the application or reach it open in place', async () => {
  // The link that starts the application replaces the current history entry, so the length must
  // not grow.
  const entries = window.history.length
  await openPhone('ios', 'ririda://app/Inbox?tab=unread')
  expect([window.location.pathname + window.location.search, window.history.length]).toEqual([
    '/Inbox?tab=unread',
    entries,
  ])
  tell.link!({ url: 'ririda://app/Chat' })
  expect(window.location.pathname).toBe('/Chat')
  expect(tell.back).toBeUndefined()
})

test('the bars follow the theme, and the page hears when the person leaves and comes back', async () => {
  await openPhone('ios')
  expect(told).toEqual([]) // there is no theme yet
  root.dataset.resolvedTheme = 'dark'
  window.dispatchEvent(new Event('theme-changed'))
  tell.state!({ isActive: false })
  expect(root.dataset.nativeActive).toBe('false')
  tell.state!({ isActive: true })
  // Leaving gives one event and coming back gives three: `focus` and `resize` follow only when
  // `isActive` is true.
  expect(told).toEqual(['dark', 'ririda:native-app-state', 'ririda:native-app-state', 'focus', 'resize'])
})

test.each([
  ['leaves the application on its first page', null, false, 'minimize'],
  ['closes a layer that is open there', { __riridaMobileBackLayer: {} }, false, 'back'],
  ['goes to the page before', { idx: 2 }, false, 'back'],
  ['goes back where only the web view knows the way', null, true, 'back'],
])('the back button %s', async (_, state, canGoBack, effect) => {
  vi.spyOn(window.history, 'back').mockImplementation(() => void told.push('back'))
  await openPhone('android')
  // `goBack` reads the history state when the button is pressed, so it can be set after the start.
  // With null, `idx` counts as 0 and `canGoBack` alone decides.
  window.history.replaceState(state, '', '/')
  tell.back!({ canGoBack })
  expect(told).toEqual([effect])
})
