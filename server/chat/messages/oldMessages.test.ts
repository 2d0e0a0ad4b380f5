import { expect, test, vi } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>(
  '/server/{admin,calls,chat,inbox,notifications,roles,workspaces}/feature.ts',
  {
    import: 'default',
    eager: true,
  },
)
const { call, endWaits } = await openTestDoor(Object.values(features))
const ask = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return typeof answer === 'string' ? answer : answer.data
}
/** As if it were so many days ago. */
async function before<Result>(days: number, work: () => Promise<Result>) {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() - days * 86_400_000 })
  try {
    return await work()
  } finally {
    vi.useRealTimers()
  }
}

test('messages go when they are as old as the owner wants, but for pinned ones, and not before the next day', async () => {
  const input = { workspace_id: 'workspace', type: 'GROUP', name: 'Archive', isPrivate: true }
  const { id: channelId } = (await ask('ada', 'createChatChannel', input)).channel
  const say = async (bodyRich: string, days: number, more = {}) => {
    const sent = { channelId, bodyRich, client_request_id: bodyRich, ...more }
    return before(days, async () => (await ask('ada', 'sendChatMessage', sent)).message.id as string)
  }
  const read = async (parentMessageId?: string) => {
    const { messages } = await ask('ada', 'getChatMessages', { channelId, parentMessageId })
    return messages.map(({ body_rich }: { body_rich: string }) => body_rich).toReversed()
  }
  await say('Old', 40)
  await ask('ada', 'pinChatMessage', { messageId: await say('Pinned', 40) })
  const question = await say('Still answered', 40)
  await say('Old answer', 35, { parentMessageId: question })
  await say('New answer', 1, { parentMessageId: question })
  const settled = await say('Settled', 40)
  await say('Yes', 35, { parentMessageId: settled })
  await say('New', 1)

  expect(await ask('bea', 'countOldMessages', { days: 30 })).toMatch(/^403/)
  expect(await ask('ada', 'countOldMessages', { days: 30 })).toEqual({ count: 5 })
  await ask('ada', 'saveSecurityPolicy', { chat_retention_days: 30 })
  const look = async () => {
    await endWaits('lookForOldMessages')
    await endWaits('deleteOldMessages')
  }
  await look()
  expect(await read()).toEqual(['Old', 'Pinned', 'Still answered', 'Settled', 'New'])

  await before(2, () => ask('ada', 'saveSecurityPolicy', { chat_retention_days: 30 }))
  await look()
  await expect.poll(() => read()).toEqual(['Pinned', 'Still answered', 'New'])
  expect(await read(question)).toEqual(['New answer'])
})
