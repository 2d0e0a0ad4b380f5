import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { AnyRecord, EntityChangeEvent, EntityChangePhase } from '#client/core/data/changes.ts'
import { createDeviceLists, type DeviceLists } from '#client/core/data/deviceLists.ts'
import { createRecordStore } from '#client/core/data/recordStore.ts'
import type { StoredRead } from '#client/core/http/readStore.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'
import type { Kind } from '#common/core/records.ts'
import { fits, inOrder, type PageSearch } from '#common/core/search.ts'

interface Task extends AnyRecord {
  title: string
  status?: string
}
const task = (title: string, more: Partial<Task> = {}): Task => ({
  id: title,
  title,
  status: 'open',
  record_revision: '2026-01',
  ...more,
})

/** What a task edit announces: the changed fields, and no more. */
const part = (fields: Partial<Task> & { id: string }): AnyRecord => fields

/** A server with these tasks, and a screen that shows them by title, two on a page. */
function show(
  titles: string,
  search: PageSearch = { sort: 'title', limit: 2, countBy: 'status' },
  device?: DeviceLists,
) {
  const server = { tasks: titles.split(' ').map(title => task(title)), reads: 0, isUp: true }
  const store = createRecordStore(
    async (_, { after, limit = 500, countBy, ...wanted }) => {
      server.reads++
      const fitting = server.tasks
        .filter(row => fits(row, wanted))
        .toSorted((a, b) => inOrder(wanted)(a, b) || (a.id < b.id ? 1 : -1))
      await Promise.resolve() // the answer is from before what happens now
      if (!server.isUp) throw new RequestError('Network Error')
      const start = after ? fitting.findIndex(({ id }) => id === after) + 1 : 0
      const rows = fitting.slice(start, start + limit)
      const counts: Record<string, number> = {}
      for (const { status = '' } of fitting) counts[status] = (counts[status] ?? 0) + 1
      return {
        rows,
        hasMore: start + limit < fitting.length,
        next: rows.at(-1)?.id ?? null,
        counts: countBy ? counts : undefined,
      }
    },
    undefined,
    device,
  )
  const list = store.open('Task', search, 'home')
  const leave = list.subscribe(() => {})
  return {
    server,
    store,
    list,
    leave,
    titles: () => (list.getState().records as Task[]).map(({ title }) => title).join(' '),
  }
}

function told(
  action: EntityChangeEvent['action'],
  record: AnyRecord,
  phase?: EntityChangePhase,
  mutationId = 'mine',
): EntityChangeEvent {
  return {
    entity: 'Task',
    action,
    id: record.id,
    record: phase ? record : null,
    workspaceId: 'home',
    phase,
    mutationId,
  }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
const settle = () => vi.advanceTimersByTimeAsync(1000)

test('a list grows at its end, and counts what is not loaded too', async () => {
  const { server, store, list, titles } = show('ant bee cat dog')
  await settle()
  expect([titles(), list.getState()]).toMatchObject(['ant bee', { hasMore: true, counts: { open: 4 } }])

  // What moves behind the loaded part is there again when its page comes.
  server.tasks[0] = task('zebra', { id: 'ant', record_revision: '2026-02' })
  store.change(told('updated', server.tasks[0], 'confirmed'))
  for (const wait of [0, 1000]) {
    await vi.advanceTimersByTimeAsync(wait)
    expect([titles(), list.getState().counts]).toEqual(['bee', { open: 4 }])
  }
  list.loadMore()
  list.loadMore()
  await settle()
  expect(titles()).toBe('bee cat dog')
  list.loadMore()
  await settle()
  expect([titles(), list.getState()]).toMatchObject(['bee cat dog zebra', { hasMore: false, counts: { open: 4 } }])
})

test('what changes behind the loaded part is counted at once, if another list knows it', async () => {
  const { server, store, list } = show('ant bee cat dog', { sort: 'title', limit: 1, countBy: 'status' })
  store.open('Task', { sort: 'title' }, 'home').subscribe(() => {})
  await settle()
  const counts = async (wait = 0) => {
    await vi.advanceTimersByTimeAsync(wait)
    return list.getState().counts
  }
  store.change(told('updated', part({ id: 'cat', status: 'done' }), 'optimistic'))
  expect(await counts()).toEqual({ open: 3, done: 1 })
  server.tasks[2] = task('cat', { status: 'done', record_revision: '2026-02' })
  store.change(told('updated', server.tasks[2], 'confirmed'))
  for (const wait of [0, 1000]) expect(await counts(wait)).toEqual({ open: 3, done: 1 })

  store.change(told('created', task('eel'), 'optimistic'))
  expect(await counts()).toEqual({ open: 4, done: 1 })
  store.change(told('deleted', task('dog'), 'optimistic', 'another'))
  expect(await counts()).toEqual({ open: 3, done: 1 })
})

test('a record that is not loaded stays away when somebody changes it, even if all sort alike', async () => {
  const { server, store, list, titles } = show('ant bee cat dog', { sort: 'status', limit: 2 })
  await settle()
  server.tasks[0] = task('ape', { id: 'ant', record_revision: '2026-02' })
  store.change(told('updated', { id: 'ant' }, undefined, 'theirs'))
  await settle()
  expect(titles()).toBe('dog cat')
  list.loadMore()
  await settle()
  expect(titles()).toBe('dog cat bee ape')
})

test('a change shows at once, lies over every answer until its own comes, and is counted', async () => {
  const { server, store, list, titles } = show('ant bee')
  // It comes before any list is read, as after a start with changes that still wait on the device.
  store.change(told('updated', part({ id: 'bee', status: 'done' }), 'optimistic'))
  await settle()
  expect(list.getState().counts).toEqual({ open: 1, done: 1 })

  list.reload()
  await settle()
  expect(list.getState().counts).toEqual({ open: 1, done: 1 })

  server.tasks[1] = task('bear', { id: 'bee', status: 'done', record_revision: '2026-02' })
  store.change(told('updated', server.tasks[1], 'confirmed'))
  await settle()
  expect([titles(), server.reads]).toEqual(['ant bear', 2])
})

test('a refused change goes, whether the server tells its own copy or the record is read again', async () => {
  const { store, titles } = show('ant bee')
  store.change(told('created', task('new'), 'optimistic', 'create'))
  store.change(told('updated', part({ id: 'ant', title: 'x' }), 'optimistic', 'one'))
  store.change(told('updated', part({ id: 'bee', title: 'y' }), 'optimistic', 'two'))
  await settle()
  expect(titles()).toBe('new x y')
  store.change(told('deleted', task('new'), 'rollback', 'create'))
  store.change(told('updated', task('ant'), 'rollback', 'one'))
  store.change({ ...told('updated', { id: 'bee' }, 'refresh', 'two'), record: null })
  await settle()
  expect(titles()).toBe('ant bee')
})

test('what is confirmed while a list is read is in the list, even if the server had read it before', async () => {
  const { store, titles } = show('ant cat')
  store.change(told('created', task('bee'), 'confirmed'))
  store.change(told('deleted', task('cat'), 'confirmed'))
  await settle()
  expect(titles()).toBe('ant bee')
})

test('what others change is read in one go, and own changes are no news', async () => {
  const { server, store, titles } = show('ant bee')
  await settle()
  server.tasks = [task('ape', { id: 'ant', record_revision: '2026-02' }), task('cow'), task('own')]
  store.change(told('created', task('own'), 'optimistic'))
  store.change(told('created', task('own'))) // faster than the answer
  store.change(told('created', task('own'), 'confirmed'))
  for (const id of ['ant', 'bee', 'cow']) store.change(told('updated', { id }, undefined, 'theirs'))
  await settle()
  expect([titles(), server.reads]).toEqual(['ape cow own', 2])

  // The same change has done more than this browser expected.
  server.tasks[1] = task('cow', { record_revision: '2026-03', status: 'done' })
  store.change(told('updated', { id: 'cow' }))
  await settle()
  expect(server.reads).toBe(3)
})

test('what others change waits until somebody is done with their row', async () => {
  const { server, store, titles } = show('ant bee')
  await settle()
  const releases = [store.hold('Task'), store.hold('Task')]
  server.tasks = [task('zebra', { id: 'ant', record_revision: '2026-02' }), task('bee')]
  store.change(told('updated', { id: 'ant' }, undefined, 'theirs'))
  store.change(told('updated', part({ id: 'bee', title: 'bear' }), 'optimistic'))
  store.reload() // the connection was away for a moment
  await settle()
  expect(titles()).toBe('ant bear')
  releases[0]!()
  await settle()
  expect(titles()).toBe('ant bear')
  releases[1]!()
  await settle()
  expect(titles()).toBe('bear zebra')
})

test('while hundreds come in, as from an import, they are read twice a second', async () => {
  const { server, store, list } = show('ant', { sort: 'title' })
  await vi.advanceTimersByTimeAsync(1000)
  server.reads = 0
  for (let batch = 0; batch < 10; batch++) {
    const tasks = Array.from({ length: 50 }, (_, at) => task(`task-${batch}-${at}`))
    server.tasks.push(...tasks)
    for (const { id } of tasks) store.change(told('created', { id }, undefined, 'theirs'))
    await vi.advanceTimersByTimeAsync(100)
  }
  await vi.advanceTimersByTimeAsync(500)
  expect([list.getState().records.length, server.reads]).toEqual([501, 3])
})

test('only lists that may show a changed task read it, and a list across all gathers what others change', async () => {
  const { server, store, leave } = show('ant bee')
  leave()
  const lists = [{ list_id: 'garden' }, { list_id: 'kitchen' }, { status: 'open' }].map(query => {
    const list = store.open('Task', { query }, 'home')
    list.subscribe(() => {})
    return list
  })
  const shown = () => lists.map(list => (list.getState().records as Task[]).map(({ title }) => title).join(' '))
  const move = (title: string, ...within: string[]) => {
    server.tasks = server.tasks.filter(({ id }) => id !== title)
    server.tasks.push(task(title, { list_id: within[0], record_revision: new Date().toISOString() } as Partial<Task>))
    store.change({ ...told('updated', { id: title }, undefined, 'theirs'), within: { list_id: within } })
  }
  await settle()

  const steps: [title: string, within: string[], wait: number, reads: number, shown: string[]][] = [
    ['cow', ['attic'], 100, 1, ['', '', 'cow bee ant']],
    ['dog', ['attic'], 100, 0, ['', '', 'cow bee ant']],
    ['eel', ['attic'], 0, 0, ['', '', 'cow bee ant']],
    ['fox', ['garden'], 100, 1, ['fox', '', 'cow bee ant']],
    ['ant', ['garden'], 100, 1, ['fox ant', '', 'cow bee ant']],
    ['ant', ['kitchen', 'garden'], 100, 1, ['fox', 'ant', 'cow bee ant']],
    ['cow', ['attic'], 5000, 2, ['fox', 'ant', 'fox eel dog cow bee ant']],
  ]
  for (const [title, within, wait, reads, expected] of steps) {
    const before = server.reads
    move(title, ...within)
    await vi.advanceTimersByTimeAsync(wait)
    expect([title, server.reads - before, ...shown()]).toEqual([title, reads, ...expected])
  }
})

test('a late answer does not bring back what somebody has deleted since', async () => {
  const { server, store, titles } = show('ant bee')
  await settle()
  server.tasks.pop()
  store.change(told('updated', part({ id: 'bee', status: 'done' }), 'optimistic'))
  store.change(told('deleted', { id: 'bee' }, undefined, 'theirs'))
  await settle()
  store.change(told('updated', task('bee', { record_revision: '2026-02' }), 'confirmed'))
  await settle()
  expect(titles()).toBe('ant')
})

test('a record that moves to another list shows there at once', async () => {
  const { store } = show('ant bee', { query: { status: 'open' } })
  const done = store.open('Task', { query: { status: 'done' } }, 'home')
  done.subscribe(() => {})
  await settle()
  store.change({
    ...told('updated', { id: 'ant' }, 'optimistic'),
    patch: { status: 'done' },
    record: { id: 'ant', status: 'done' } as AnyRecord,
  })
  await settle()
  expect(done.getState().records).toMatchObject([{ title: 'ant', status: 'done' }])
})

test('when access changes, what is gone goes, and what nobody looks at is forgotten', async () => {
  const { server, store, list, leave, titles } = show('ant bee cat', { sort: 'title' })
  await settle()
  const { records } = list.getState()
  server.tasks.pop()
  store.reload({ workspaceId: 'home' })
  await settle()
  expect(titles()).toBe('ant bee')
  expect(list.getState().records.every((row, index) => row === records[index])).toBe(true)

  leave()
  store.reload()
  expect(store.find('Task', 'ant')).toBeUndefined()
})

test('without connection the list stays, and comes up to date when there is one again', async () => {
  const { server, store, list, titles } = show('ant bee', { sort: 'title' })
  await settle()
  server.isUp = false
  list.reload()
  await settle()
  expect([titles(), list.getState().error?.message]).toEqual(['ant bee', 'Network Error'])
  server.isUp = true
  server.tasks.push(task('cat'))
  store.reload({ onlyFailed: true })
  await settle()
  expect([titles(), list.getState().error]).toEqual(['ant bee cat', null])
})

test('without connection a new page shows what the device has kept, until the server answers', async () => {
  const kept = new Map<string, StoredRead>()
  const device = createDeviceLists({
    get: async (account, key) => kept.get(`${account} ${key}`),
    put: async (account, key, list) => void kept.set(`${account} ${key}`, list),
    keys: async () => [],
    outdate: async () => {},
    drop: async () => kept.clear(),
  })
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as Account)
  const first = show('ant bee cat', undefined, device)
  await settle()
  first.server.tasks.push(task('awl'))
  first.store.change(told('created', task('awl'), 'confirmed'))
  await settle()

  const next = show('cow', undefined, device)
  next.server.isUp = false
  await settle()
  expect([next.titles(), next.list.getState()]).toMatchObject([
    'ant awl bee',
    { hasMore: true, counts: { open: 4 }, error: { message: 'Network Error' } },
  ])
  next.server.isUp = true
  next.store.reload({ onlyFailed: true })
  await settle()
  expect([next.titles(), next.list.getState().error]).toEqual(['cow', null])

  next.store.change(told('created', task('dog'), 'confirmed'))
  next.store.clear()
  await runAccountCleanups({ accountId: 'ada' })
  await settle()
  expect(kept.size).toBe(0)
})

test('a list that is closed to somebody leaves their device, with every list that shows one of its tasks', async () => {
  const kept = new Map<string, StoredRead>()
  const device = createDeviceLists({
    get: async (_, key) => kept.get(key),
    put: async (_, key, list) => void kept.set(key, list),
    keys: async () => [...kept.keys()],
    outdate: async () => {},
    drop: async (_, fits) => [...kept.keys()].filter(fits).forEach(key => kept.delete(key)),
  })
  const keep = (entity: Kind, query: object, rows: object[], home = 'home') => {
    const key = JSON.stringify([home, entity, { query }])
    kept.set(key, { value: { rows }, storedAt: 0, expiresAt: Infinity })
    return key
  }
  keep('List', { id: 'closed' }, [{ id: 'closed' }])
  keep('Task', { id: 'ant' }, [{ id: 'ant', list_id: 'closed' }])
  keep('Task', { list_id: ['closed', 'open'] }, [{ id: 'ant', list_id: 'closed' }])
  const open = keep('Task', { list_id: 'open' }, [{ id: 'bee', list_id: 'open' }])
  const elsewhere = keep('Task', { list_id: 'other' }, [], 'elsewhere')
  expect(await device.findLists('home')).toEqual(['closed', 'open'])
  await device.forgetLists(['closed'])
  expect([...kept.keys()]).toEqual([open, elsewhere])
})

test('what the device knows shows first and is read again, and what it does not know is read once', async () => {
  const reads: string[] = []
  const store = createRecordStore(
    async ({ entity }, _, onKnown) => {
      const isKnown = entity === 'Space' && !!onKnown
      if (isKnown) onKnown()
      reads.push(`${entity} ${isKnown ? 'from before' : 'from the server'}`)
      return { rows: [], hasMore: false, next: null }
    },
    () => true,
  )
  for (const entity of ['Space', 'List'] as const) store.open(entity, {}, 'home').subscribe(() => {})
  await settle()
  expect(reads.toSorted()).toEqual(['List from the server', 'Space from before', 'Space from the server'])
})

test('what a partner shares stands among the records of a workspace, and new things in it do at once', async () => {
  const shared = { id: 'plans', workspace_id: 'partner' }
  const store = createRecordStore(async ({ entity }) => ({
    rows: entity === 'List' ? [shared] : [],
    hasMore: false,
    next: null,
  }))
  const lists = store.open('List', {}, 'home')
  const tasks = store.open('Task', {}, 'home')
  lists.subscribe(() => {})
  tasks.subscribe(() => {})
  await vi.waitFor(() => expect([lists, tasks].some(({ getState }) => getState().isLoading)).toBe(false))
  const add = (id: string, list_id: string) =>
    store.change({
      ...told('created', { ...task(id), workspace_id: 'partner', list_id } as AnyRecord, 'optimistic', id),
      workspaceId: 'partner',
    })
  add('shared', 'plans')
  add('secret', 'elsewhere')
  await vi.waitFor(() => expect(tasks.getState().records.map(({ id }) => id)).toEqual(['shared']))
})

test('a record is read once, whether screens ask for it alone or as one of a list', async () => {
  const reads: unknown[] = []
  const store = createRecordStore(async (_, { query }) => {
    reads.push(query)
    return { rows: [task('ant')], hasMore: false, next: null }
  })
  for (const id of ['ant', ['ant']]) store.open('Task', { query: { id }, limit: 1 }, 'home').subscribe(() => {})
  await settle()
  expect(reads).toEqual([{ id: 'ant' }])
})

test('what lies in a list or a folder stands where that was moved to, also if no screen shows it meanwhile', async () => {
  const { server, store, list, leave } = show('ant bee')
  await settle()
  for (const [at, [entity, field]] of (
    [
      ['List', 'list_id'],
      ['Folder', 'folder_id'],
    ] as const
  ).entries()) {
    server.tasks = [task('ant', { [field]: 'plans' }), task('bee')]
    list.reload()
    await settle()
    if (at) leave()
    server.tasks = [task('ant', { [field]: 'plans', workspace_id: 'moved' }), task('bee')]
    const within = { space_id: ['new', 'old'] }
    store.change({ entity, action: 'updated', id: 'plans', record: null, workspaceId: 'home', within })
    if (at) list.subscribe(() => {})
    await settle()
    expect(list.getState().records[0]).toMatchObject({ workspace_id: 'moved' })
  }
})
