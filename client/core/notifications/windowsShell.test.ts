import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dismissNotifications, showBrowserNotification } from '#client/core/notifications/notifications.ts'
import { requestNotificationPermission } from '#client/core/notifications/permission.ts'

const host = Object.assign(new EventTarget(), { postMessage: (text: string) => void heard.push(text) })
let heard: string[]
let open: string[]

/** What the shell makes of the page's notifications. */
class ShellNotification extends EventTarget {
  static permission = 'granted'
  static requestPermission = async () => (ShellNotification.permission = 'granted')
  tag: string
  data: unknown
  constructor(title: string, { tag, data }: { tag: string; data: unknown }) {
    super()
    this.tag = tag
    this.data = data
    open.push(title)
    queueMicrotask(() => this.dispatchEvent(new Event('show')))
  }
  close() {
    open = []
    this.dispatchEvent(new Event('close'))
  }
}

beforeEach(() => {
  heard = []
  open = []
  vi.stubGlobal('Notification', ShellNotification)
  vi.stubGlobal('chrome', { webview: host })
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Edge RiridaDesktopFiles/2 RiridaNotifications/1')
})
afterEach(() => {
  vi.unstubAllGlobals()
  vi.restoreAllMocks()
})

test('the page shows one notification for a tag, and takes it back when it was read elsewhere', async () => {
  const note = { title: 'Bea wrote', tag: 'chat:garden:1', url: '/Chat' }
  expect(await Promise.all([showBrowserNotification(note), showBrowserNotification(note)])).toEqual([true, true])
  expect(open).toEqual(['Bea wrote'])
  expect(await dismissNotifications({ channelIds: ['kitchen'] })).toBe(false)
  expect(await dismissNotifications({ channelIds: ['garden'] })).toBe(true)
  expect(open).toEqual([])
})

test('who has refused can be asked again, if the shell forgets that', async () => {
  ShellNotification.permission = 'denied'
  const asked = requestNotificationPermission()
  const [, requestId] = heard[0]!.split(':')
  const answer = { type: 'ririda.notification.reset.result', requestId, ok: true }
  host.dispatchEvent(new MessageEvent('message', { data: answer }))
  expect(await asked).toBe('granted')
})
