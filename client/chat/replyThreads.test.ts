import { expect, test, vi } from 'vitest'
import { createReplyThreadCache, type ReplyThreadSummary } from '#client/chat/createReplyThreadCache.ts'

const thread = (id: string, more = {}) => ({ root: { id }, source_type: 'chat', is_unread: true, ...more })
const summary = (threads: object[], unread_count = 0) =>
  ({ threads, unread_count, unread_thread_count: 0 }) as ReplyThreadSummary

function open(answer: ReplyThreadSummary) {
  const read = vi.fn<() => Promise<ReplyThreadSummary>>(async () => answer)
  return { read, ...createReplyThreadCache(read) }
}

test('all who ask at the same time share one request, and its answer for a while', async () => {
  const { read, loadReplyThreads } = open(summary([]))
  const [one, other] = await Promise.all([loadReplyThreads(' W ', 'ada'), loadReplyThreads('w', 'ADA')])
  expect(one).toBe(other)
  expect(await loadReplyThreads('w', 'ada')).toBe(one)
  expect(await loadReplyThreads('', 'ada')).toBeNull()
  expect(read).toHaveBeenCalledTimes(1)
  await loadReplyThreads('w', 'ada', { fresh: true })
  expect(read).toHaveBeenCalledTimes(2)
})

test('only threads of the chat count, and each unread one at least once', async () => {
  const { loadReplyThreads, updateCachedReplyThreads } = open(
    summary([
      thread('1'),
      thread('2', { unread_count: 3 }),
      thread('3', { is_unread: false, unread_count: 5 }),
      thread('4', { source_type: 'task' }),
    ]),
  )
  const { data } = (await loadReplyThreads('w', 'ada'))!
  expect([data.threads.length, data.unread_count, data.unread_thread_count]).toEqual([3, 4, 2])
  const read = updateCachedReplyThreads('w', 'ada', threads => threads.map(each => ({ ...each, is_unread: false })))
  expect(read?.data).toMatchObject({ unread_count: 0, unread_thread_count: 0 })
})

test('an answer that something has overtaken is asked for again', async () => {
  const { read, loadReplyThreads, invalidate } = open(summary([thread('new')]))
  let answerFirst: (answer: ReplyThreadSummary) => void = () => {}
  read.mockReturnValueOnce(new Promise(resolve => (answerFirst = resolve)))
  const load = loadReplyThreads('w', 'ada')
  invalidate()
  answerFirst(summary([thread('old')]))
  expect((await load)?.data.threads).toMatchObject([{ root: { id: 'new' } }])
})

test('an answer that contradicts itself leaves what was known', async () => {
  const { read, loadReplyThreads, readCachedReplyThreads } = open(summary([thread('1')]))
  const known = await loadReplyThreads('w', 'ada')
  read.mockResolvedValueOnce(summary([], 3))
  await expect(loadReplyThreads('w', 'ada', { fresh: true })).rejects.toThrow('Could not load reply threads')
  expect(readCachedReplyThreads('w', 'ada')).toBe(known)
})
