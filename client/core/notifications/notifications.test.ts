import { expect, test } from 'vitest'
import { closeMatchingNotifications } from '#client/core/notifications/closeMatchingNotifications.ts'
import { getDeviceId } from '#client/core/notifications/deviceId.ts'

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
