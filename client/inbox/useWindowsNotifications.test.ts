import { renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { useWindowsNotifications } from '#client/inbox/useWindowsNotifications.ts'

test('nobody is told of a call that has stopped ringing, nor for longer than it rings', async () => {
  const open = new Set<string>()
  const told: string[] = []
  class ShellNotification extends EventTarget {
    static permission = 'granted'
    title: string
    tag: string
    constructor(title: string, { tag }: { tag: string }) {
      super()
      this.title = title
      this.tag = tag
      told.push(title)
      open.add(title)
      queueMicrotask(() => this.dispatchEvent(new Event('show')))
    }
    close() {
      open.delete(this.title)
      this.dispatchEvent(new Event('close'))
    }
  }
  vi.stubGlobal('Notification', ShellNotification)
  vi.stubGlobal('chrome', { webview: new EventTarget() })
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Edge RiridaDesktopFiles/2 RiridaNotifications/1')
  onTestFinished(() => {
    vi.unstubAllGlobals()
    vi.restoreAllMocks()
  })
  const created_date = new Date().toISOString()
  const records = [
    { title: 'Ada was calling', ringsUntil: Date.now() - 1000 },
    { title: 'Bea is calling', ringsUntil: Date.now() + 2000 },
    { title: 'Gil wrote' },
  ].map(({ title, ...more }) => ({ id: title, created_date, told: { title, tag: title, ...more } }))
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ method }) => ({
    data: method === 'DELETE' ? {} : records,
  }))

  renderHook(useWindowsNotifications)
  await expect.poll(() => told).toEqual(['Bea is calling', 'Gil wrote'])
  await expect.poll(() => [...open], { timeout: 5000 }).toEqual(['Gil wrote'])
})
