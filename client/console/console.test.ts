import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pickSection } from '#client/console/pickSection.ts'
import { createLongAnswer } from '#client/console/shared/createLongAnswer.ts'
import type { OperatorRight, OperatorRole } from '#common/access/operators.ts'

const sections = (['support', 'sales', 'customers', 'operations', 'staff'] satisfies OperatorRight[]).map(key => ({
  key,
}))

test.for<[OperatorRole, address: string, open: OperatorRight]>([
  ['owner', '', 'customers'],
  ['security', '', 'operations'],
  ['support', '', 'support'],
  ['sales', '', 'sales'],
  ['owner', 'section=deals', 'sales'],
  ['billing', 'section=deals', 'customers'],
  ['owner', 'management=staff', 'staff'],
  ['owner', 'section=support', 'support'], // as older links say it
  ['support', 'management=staff', 'staff'],
  ['billing', 'management=staff', 'customers'],
  ['sales', 'management=operations', 'sales'],
  ['owner', 'management=nothing', 'customers'],
])('%s at "%s" opens %s', ([role, address, open]) =>
  expect(pickSection(sections, role, new URLSearchParams(address))?.key).toBe(open),
)

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

type Load = Parameters<typeof createLongAnswer<string>>[0]
const page = (rows: string[], next: string | null = null) => ({ rows, next, hasMore: !!next })

test('a search is sent once the person pauses, and a late answer to an earlier one is not shown', async () => {
  const answers: ((value: ReturnType<typeof page>) => void)[] = []
  const load = vi.fn<Load>(() => new Promise(resolve => void answers.push(resolve)))
  const list = createLongAnswer<string>(load)
  for (const text of ['a', 'ab', 'abc']) {
    list.search(text)
    await vi.advanceTimersByTimeAsync(200)
  }
  await vi.advanceTimersByTimeAsync(20)
  expect(load.mock.calls).toMatchObject([[{ text: 'abc' }]])
  list.search('')
  await vi.advanceTimersByTimeAsync(0)
  answers[1]!(page(['all']))
  answers[0]!(page(['late']))
  await vi.advanceTimersByTimeAsync(0)
  expect(list.getSnapshot()).toMatchObject({ rows: ['all'], isLoading: false })
})

test('a list that has grown stays as long when it is read again, and keeps its rows if that fails', async () => {
  const parts = new Map<string | null, ReturnType<typeof page>>([
    [null, page(['one', 'two'], 'two')],
    ['two', page(['three', 'four'], 'four')],
  ])
  const load = vi.fn<Load>(async ({ after }) => parts.get(after)!)
  const list = createLongAnswer<string>(load)
  list.reload()
  await vi.runAllTimersAsync()
  list.loadMore()
  await vi.runAllTimersAsync()
  list.reload()
  await vi.runAllTimersAsync()
  expect(list.getSnapshot()).toMatchObject({ rows: ['one', 'two', 'three', 'four'], next: 'four' })
  load.mockRejectedValue(new Error('Nobody answers'))
  list.reload()
  await vi.runAllTimersAsync()
  expect(list.getSnapshot()).toMatchObject({
    rows: ['one', 'two', 'three', 'four'],
    error: { message: 'Nobody answers' },
  })
})
