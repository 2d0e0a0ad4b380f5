import { setTimeout as pause } from 'node:timers/promises'
import { Worker } from 'node:worker_threads'
import { io, type Socket } from 'socket.io-client'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createRecordStore } from '#client/core/data/recordStore.ts'
import type { BrowserMessages, ServerMessages } from '#common/core/live.ts'
import { openCalls } from '#tests/benchCalls.ts'
import type { Piece } from '#tests/openBench.ts'
import { seedCrowd } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** These are open to all, and of the usual length. Ten people look at each. */
const lists = Array.from({ length: 71 }, (_, at) => at + 1).filter(at => at % 4 && at % 20 !== 1)

/** Many people at work: each has a page with a list and the sidebar open, and some of them change tasks. */
const measureLoad: Piece = async ({ server, database, count, report }) => {
  const [people, seconds, changesInSecond] = [count(500), count(20), 50]
  await seedCrowd(database, people)
  let asked = 0

  /** What somebody's page does by itself, with the same store of records as in a browser. */
  async function openPage(number: number) {
    const ask = openCalls(server.address, `person-${number}`)
    const call: typeof ask = (...request) => {
      asked++
      return ask(...request)
    }
    const store = createRecordStore(async ({ entity }, { after, ...search }) =>
      JSON.parse(
        await call('POST', `/entities/${entity}/filter`, { ...search, planningCursor: after, includeSnapshot: true }),
      ),
    )
    const list = lists[number % lists.length]
    const open = { list_id: `list-${list}`, parent_task_id: null, is_archived: false }
    const tasks = store.open(
      'Task',
      { query: open, projection: 'task_list', countBy: 'status', limit: 100 },
      'workspace',
    )
    const sidebar = store.open('List', { sort: 'name', limit: 100 }, 'workspace')
    const seen = new Map<string, () => void>()
    tasks.subscribe(() => {
      if (seen.size) for (const { title } of tasks.getState().records as { title?: string }[]) seen.get(title!)?.()
    })
    sidebar.subscribe(() => {})

    let counting: NodeJS.Timeout | undefined
    const countTasks = async () => {
      await call('POST', '/functions/getWorkOverview', { today: '2026-03-12' })
      counting = undefined
    }
    const socket: Socket<ServerMessages, BrowserMessages> = io(server.address, {
      auth: { token: `person-${number}` },
      transports: ['websocket'],
      forceNew: true,
    })
    socket.on('entities:changed', notices => {
      for (const notice of notices) store.change({ ...notice, record: null } as EntityChangeEvent)
      if (notices.some(({ entity }) => entity === 'Task'))
        counting ??= setTimeout(countTasks, 3000 + Math.random() * 4000)
    })
    socket.on('access:changed', workspaceId => store.reload({ workspaceId }))
    socket.on('events:missed', () => store.reload())
    await socket.emitWithAck('events:watch', { workspaceId: 'workspace' })
    while (tasks.getState().isLoading || sidebar.getState().isLoading) await pause(20)

    return {
      list,
      call,
      tasks: () => tasks.getState().records,
      sees: (title: string) => new Promise<void>(resolve => seen.set(title, resolve)).then(() => seen.delete(title)),
      close() {
        clearTimeout(counting)
        socket.disconnect()
      },
    }
  }

  const pages: Awaited<ReturnType<typeof openPage>>[] = []
  for (let first = 0; first < people; first += 10)
    pages.push(...(await Promise.all(Array.from({ length: 10 }, (_, at) => openPage(first + at)))))

  const delays: number[] = []
  let expected = 0
  const changed = new Set<string>() // a second title could hide the first before anybody sees it
  async function changeSomething(number: number) {
    const page = pages[Math.floor(Math.random() * people)]!
    const others = pages.filter(({ list }) => list === page.list)
    const tasks = page.tasks().filter(({ id }) => !changed.has(id))
    if (!tasks.length) return
    const { id } = tasks[Math.floor(Math.random() * tasks.length)]!
    changed.add(id)
    const title = `Title ${number}`
    const start = performance.now()
    expected += others.length
    for (const other of others) void other.sees(title).then(() => delays.push(performance.now() - start))
    await page.call('POST', `/tasks/${id}/edits`, taskEdit({ title }))
  }
  const pulse = startPulse(server.address)
  asked = 0
  const changes: Promise<void>[] = []
  for (const start = performance.now(); performance.now() < start + seconds * 1000;) {
    changes.push(changeSomething(changes.length))
    await pause(start + (changes.length * 1000) / changesInSecond - performance.now())
  }
  await Promise.all(changes)
  for (let wait = 0; wait < 100 && delays.length < expected; wait++) await pause(100)
  delays.push(...Array.from({ length: expected - delays.length }, () => 10_000))
  delays.sort((a, b) => a - b)
  report(`a change at others, ${people} pages and ${changesInSecond} a second`, delays[expected >> 1]!, 'ms', {
    atMost: 300,
  })
  report('… of a hundred the slowest', delays[Math.floor(expected * 0.99)]!, 'ms', { atMost: 1000 })
  report('… requests for each', asked / changes.length, 'requests')
  report('… longest wait of somebody else', await pulse.longest(), 'ms')

  const ada = openCalls(server.address, 'ada')
  const rest = () => pause(count(2000))
  await rest()
  await pulse.longest()
  for (let round = 0; round < count(5); round++) await rest()
  report('longest wait while nobody does anything', await pulse.longest(), 'ms')
  for (let round = 0; round < count(5); round++) {
    await ada('POST', '/entities/List', { id: `new-${round}`, name: `New ${round}`, space_id: 'space-1' })
    await rest()
  }
  report('… while somebody adds lists', await pulse.longest(), 'ms', { atMost: 100 })
  for (let round = 0; round < count(5); round++) {
    const somebody = { principal_type: 'USER', principal_id: `person-${round + 1}@example.com`, access_level: 'EDIT' }
    await ada('POST', '/entities/EntityAccess', {
      entity_type: 'Task',
      entity_id: pages[round]!.tasks()[0]!.id,
      ...somebody,
    })
    await rest()
  }
  report('… while somebody shares tasks', await pulse.longest(), 'ms', { atMost: 100 })
  await pulse.stop()
  for (const page of pages) page.close()
}
export default measureLoad

/** Asks for next to nothing again and again, from a thread of its own: the pages here would keep it waiting. */
function startPulse(address: string) {
  const worker = new Worker(
    `const { parentPort, workerData } = require('node:worker_threads')
    let longest = 0
    parentPort.on('message', () => { parentPort.postMessage(longest); longest = 0 })
    async function ask() {
      const start = performance.now()
      await fetch(workerData).then(answer => answer.text()).catch(() => {})
      longest = Math.max(longest, performance.now() - start)
      setTimeout(ask, 10)
    }
    ask()`,
    { eval: true, workerData: `${address}/api/maintenance` },
  )
  return {
    longest: () =>
      new Promise<number>(resolve => {
        worker.once('message', resolve)
        worker.postMessage('')
      }),
    stop: () => worker.terminate(),
  }
}
