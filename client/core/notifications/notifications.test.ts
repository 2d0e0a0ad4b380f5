import { expect, test, vi } from 'vitest'
import { closeMatchingNotifications } from '#client/core/notifications/closeMatchingNotifications.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'
import { installNotificationPermissionPrompt } from '#client/core/notifications/permission.ts'

const shown = {
  tagged: { tag: 'chat:garden:7', data: null },
  named: { tag: 'one', data: { channel_id: 'garden' } },
  linked: { tag: 'two', data: { id: '7', url: '/Chat?channel=garden' } },
  item: { tag: 'inbox:7', data: { id: '8', channelId: 'kitchen' } },
}

test.each([
  [{ channelIds: ['garden'] }, ['tagged', 'named', 'linked']],
  [{ channelIds: ['gard', null, ''] }, []],
  [{ itemIds: [7] }, ['linked']],
  [{ inbox: true }, ['item']],
  [{ tags: ['one', 'inbox:7'] }, ['named', 'item']],
  [{ itemIds: [''], tags: [] }, []],
  [{ unread: { itemIds: ['7'], channelIds: [] } }, ['named', 'item']],
  [{ unread: { channelIds: ['garden'] } }, []],
])('reading %j elsewhere closes %j', (dismissal, expected) => {
  const closed: string[] = []
  const notifications = Object.entries(shown).map(([name, notification]) => ({
    ...notification,
    close: () => void closed.push(name),
  }))
  expect(closeMatchingNotifications(notifications, dismissal)).toBe(expected.length > 0)
  expect(closed).toEqual(expected)
})

test('a browser keeps its id', () => {
  const id = getDeviceId()
  expect(id).toMatch(/^[\w-]{36}$/)
  expect(getDeviceId()).toBe(id)
})

test('people are asked once whether they want notifications, when they do something', () => {
  const requestPermission = vi.fn<() => Promise<string>>(async () => 'default') // they close the question
  vi.stubGlobal('Notification', { permission: 'default', requestPermission })
  const click = (isTrusted: boolean) =>
    window.dispatchEvent(Object.defineProperty(new MouseEvent('click'), 'isTrusted', { value: isTrusted }))
  installNotificationPermissionPrompt()
  click(false)
  expect(requestPermission).not.toHaveBeenCalled()
  click(true)
  click(true)
  installNotificationPermissionPrompt()
  click(true)
  expect(requestPermission).toHaveBeenCalledOnce()
  vi.unstubAllGlobals()
})
