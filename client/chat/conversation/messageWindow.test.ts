import { expect, test, vi } from 'vitest'
import { createMessageWindow, type Message } from '#client/chat/conversation/createMessageWindow.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import type { MessagePage } from '#common/chat/functions.ts'

const message = (number: number, more: Partial<Message> = {}) =>
  ({
    id: `m${number}`,
    channel_id: 'garden',
    number,
    body_rich: `${number}`,
    created_date: new Date(Date.UTC(2030, 0, 1) + number * 60_000).toISOString(),
    record_revision: '1',
    ...more,
  }) as Message

/** A conversation at the server, whose places are numbers. */
function converse(count: number, read = count) {
  let messages = Array.from({ length: count }, (_, at) => message(at + 1))
  const pageOf = (found: Message[]): MessagePage => ({
    messages: found.toReversed(),
    has_more: (found[0]?.number ?? 0) > messages[0]!.number,
    has_more_after: !!found.length && found.at(-1)!.number < messages.at(-1)!.number,
    oldest: String(found[0]?.number ?? ''),
    newest: String(found.at(-1)?.number ?? ''),
    anchor_message_id: null,
    unread_count: 0,
    read_number: read,
    quoted: [],
    closed: { own: 0, others: 0 },
    first_unread_message_id: found.find(({ number }) => number > read)?.id ?? null,
  })
  const source: Parameters<typeof createMessageWindow>[1] = {
    read: vi.fn<Parameters<typeof createMessageWindow>[1]['read']>(async ({ limit = 50, before, after, ...wanted }) => {
      const at = messages.findIndex(({ id }) => id === wanted.anchorMessageId)
      if (at >= 0) return pageOf(messages.slice(at - 2, at + 3))
      if (after) return pageOf(messages.filter(({ number }) => number > Number(after)).slice(0, limit))
      return pageOf(messages.filter(({ number }) => !before || number < Number(before)).slice(-limit))
    }),
    readAgain: async ids => messages.filter(({ id }) => ids.includes(id)),
  }
  const list = createMessageWindow({ channelId: 'garden' }, source)
  const stop = list.subscribe(() => {})
  const shown = () => {
    const { messages } = list.getSnapshot()
    return [messages[0]?.number, messages.at(-1)?.number, messages.length]
  }
  return {
    list,
    shown,
    stop,
    source,
    write: (...more: Message[]) => (messages = [...messages, ...more]),
    change: (next: (messages: Message[]) => Message[]) => (messages = next(messages)),
  }
}
const notice = (more: Partial<EntityChangeEvent>) => ({ action: 'updated', ...more }) as EntityChangeEvent
const news = notice({ entity: 'ChatChannel', id: 'garden' })

test('it reads on at both ends from wherever somebody begins, until all is known', async () => {
  const { list, shown } = converse(200)
  await list.open('m100')
  expect(shown()).toEqual([98, 102, 5])
  await Promise.all([list.loadOlder(), list.loadNewer(), list.loadNewer()])
  expect(shown()).toEqual([48, 152, 105])
  for (let step = 0; step < 3; step++) await Promise.all([list.loadOlder(), list.loadNewer()])
  expect([...shown(), list.getSnapshot().hasOlder, list.getSnapshot().hasNewer]).toEqual([1, 200, 200, false, false])
})

test('whoever wants more with each answer comes to the beginning', async () => {
  const { list, shown } = converse(200)
  await list.open()
  list.subscribe(() => void (list.getSnapshot().hasOlder && list.loadOlder()))
  void list.loadOlder()
  await vi.waitFor(() => expect(shown()).toEqual([1, 200, 200]))
})

test('whoever has lost the connection in the middle reads on once it is back', async () => {
  const { list, shown, source } = converse(200)
  await list.open('m100')
  vi.mocked(source.read).mockRejectedValueOnce(new Error('No connection'))
  await list.loadOlder()
  expect(list.getSnapshot().error).toBeTruthy()
  await list.refresh()
  expect(list.getSnapshot().error).toBeNull()
  await list.loadOlder()
  expect(shown()).toEqual([48, 102, 55])
})

test('whoever comes back for a message that they know reads also what was written meanwhile', async () => {
  const { list, shown, stop, write } = converse(3)
  await list.open()
  stop()
  write(message(4), message(5))
  list.hear(news)
  await new Promise(resolve => setTimeout(resolve, 50)) // nobody looks, so that nothing is read
  list.subscribe(() => {})
  await list.open('m2')
  expect([shown(), list.getSnapshot().anchor]).toEqual([[1, 5, 5], { id: 'm2' }])
})

test('whoever leaves, and comes again, no longer comes for the message of last time', async () => {
  const { list, stop } = converse(3)
  await list.open('m2')
  stop()
  expect(list.getSnapshot().anchor).toBeNull()
})

test('it follows what others write, change and delete', async () => {
  const { list, shown, write, change } = converse(3)
  await list.open()
  write(message(4))
  list.hear(news)
  await vi.waitFor(() => expect(shown()).toEqual([1, 4, 4]))

  change(all => all.flatMap(each => (each.id === 'm1' ? [] : { ...each, body_rich: 'New', record_revision: '2' })))
  list.hear(notice({ entity: 'ChatMessage', id: 'm1', action: 'deleted' }))
  list.hear(notice({ entity: 'ChatMessage', id: 'm2', revision: '2' }))
  await vi.waitFor(() =>
    expect(list.getSnapshot().messages.map(({ body_rich }) => body_rich)).toEqual(['New', '3', '4']),
  )

  // One's own message is there before the server tells of it, and once.
  const own = message(5)
  write(own)
  list.hear(notice({ entity: 'ChatMessage', action: 'created', phase: 'confirmed', id: 'm5', record: own }))
  expect(shown()).toEqual([2, 5, 4])
  list.hear(news)
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(shown()).toEqual([2, 5, 4])
})

test('what arrives after a lost answer takes its error away', async () => {
  const { list, source, write } = converse(3)
  await list.open()
  vi.mocked(source.read).mockRejectedValueOnce(new Error('offline'))
  write(message(4))
  list.hear(news)
  await expect.poll(() => list.getSnapshot().error).toMatchObject({ message: 'offline' })
  write(message(5))
  list.hear(news)
  await expect.poll(() => list.getSnapshot()).toMatchObject({ error: null, messages: { length: 5 } })
})

test('after an absence only the end is read again, and what is new is marked', async () => {
  const { list, shown, stop, write } = converse(60)
  await list.open()
  await list.loadOlder()
  stop()
  write(message(61), message(62))
  list.hear(news)
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(shown()).toEqual([1, 60, 60])
  list.subscribe(() => {})
  await list.open()
  expect([...shown(), list.getSnapshot().firstUnreadId]).toEqual([1, 62, 62, 'm61'])

  write(...Array.from({ length: 100 }, (_, at) => message(63 + at))) // more than one reading holds
  await list.refresh()
  expect(shown()).toEqual([113, 162, 50])
})

test('what one sends on coming back hides nothing that others wrote meanwhile', async () => {
  const { list, shown, write } = converse(10)
  await list.open()
  const own = message(81)
  write(...Array.from({ length: 70 }, (_, at) => message(11 + at)), own)
  list.hear(notice({ entity: 'ChatMessage', action: 'created', phase: 'confirmed', id: 'm81', record: own }))
  await list.refresh()
  expect([...shown(), list.getSnapshot().hasOlder]).toEqual([32, 81, 50, true])
})

test('an own change shows before the server has it, and no older answer brings back what is gone', async () => {
  const { list, change } = converse(3)
  await list.open()
  const texts = () => list.getSnapshot().messages.map(({ body_rich }) => body_rich)
  const own = (phase: EntityChangeEvent['phase'], more: Partial<EntityChangeEvent>) =>
    list.hear(notice({ entity: 'ChatMessage', mutationId: 'own', phase, ...more }))

  own('optimistic', { id: 'm2', patch: { body_rich: 'Two' } })
  expect(texts()).toEqual(['1', 'Two', '3'])
  own('rollback', { id: 'm2', record: message(2) })
  expect(texts()).toEqual(['1', '2', '3'])

  own('optimistic', { id: 'm3', action: 'deleted' })
  expect(texts()).toEqual(['1', '2'])
  own('confirmed', { id: 'm3', action: 'deleted' })
  await list.refresh() // the answer was on its way before the message was deleted
  expect(texts()).toEqual(['1', '2'])

  // Of two answers the one with the later revision counts.
  list.hear(
    notice({
      entity: 'ChatMessage',
      phase: 'confirmed',
      record: message(1, { record_revision: '3', body_rich: 'One' }),
    }),
  )
  change(all => all.with(0, message(1, { record_revision: '2', body_rich: 'Old' })))
  list.hear(notice({ entity: 'ChatMessage', id: 'm1' }))
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(texts()).toEqual(['One', '2'])
})

test('what happened to older messages during an absence is known on return', async () => {
  const { list, stop, change } = converse(60)
  await list.open()
  await list.loadOlder()
  stop()
  change(all => all.map(each => (each.id === 'm1' ? { ...each, deleted_at: 'now', record_revision: '2' } : each)))
  list.hear(notice({ entity: 'ChatMessage', id: 'm1', revision: '2' }))
  await new Promise(resolve => setTimeout(resolve, 50))
  list.subscribe(() => {})
  await list.open()
  await vi.waitFor(() => expect(list.getSnapshot().messages[0]?.id).toBe('m2'))
})

test('what the device has from last time shows until the server has answered', async () => {
  const pages = converse(3)
  let answer!: (page: MessagePage) => void
  const fresh = new Promise<MessagePage>(resolve => (answer = resolve))
  const source = pages.source.read
  const list = createMessageWindow(
    { channelId: 'garden' },
    { read: (wanted, isFresh = true) => (isFresh ? fresh : source(wanted)), readAgain: async () => [] },
  )
  const opening = list.open()
  await vi.waitFor(() => expect(list.getSnapshot().messages).toHaveLength(3))
  pages.write(message(4))
  answer(await source({}))
  await opening
  expect(list.getSnapshot().messages).toHaveLength(4)
})

test('the message that a thread is about shows at once what is done with it, and is found without reading again', async () => {
  const { source } = converse(2)
  const read = vi.fn<typeof source.read>(async wanted => ({ ...(await source.read(wanted)), quoted: [message(9)] }))
  const thread = createMessageWindow({ channelId: 'garden', parentMessageId: 'm9' }, { ...source, read })
  thread.subscribe(() => {})
  await thread.open()
  const text = () => thread.getSnapshot().find('m9')?.body_rich
  const change = { entity: 'ChatMessage', id: 'm9', mutationId: 'own' } as const
  thread.hear(notice({ ...change, phase: 'optimistic', patch: { body_rich: 'One' } }))
  expect(text()).toBe('One')
  const record = message(9, { record_revision: '2', body_rich: 'One' })
  thread.hear(notice({ ...change, phase: 'confirmed', record }))
  expect(text()).toBe('One')

  read.mockClear()
  await thread.open('m9')
  expect(thread.getSnapshot().anchor).toEqual({ id: 'm9' })
  expect(read).not.toHaveBeenCalled()
})

test.each([
  ['for the first time', 0],
  ['again', 1],
])('what one sends while a conversation is read %s stays there', async (_, before) => {
  const { list, shown, write, source } = converse(3)
  if (before) await list.open()
  const earlier = await source.read({})
  let answer: (page: MessagePage) => void = () => {}
  const { calls } = vi.mocked(source.read).mockReturnValueOnce(new Promise(resolve => (answer = resolve))).mock
  const begun = calls.length
  const reading = before ? list.refresh() : list.open()
  await vi.waitFor(() => expect(calls.length).toBeGreaterThan(begun))
  const own = message(4)
  write(own)
  list.hear(notice({ entity: 'ChatMessage', action: 'created', phase: 'confirmed', id: 'm4', record: own }))
  answer(earlier)
  await reading
  expect(shown()).toEqual([1, 4, 4])
})
