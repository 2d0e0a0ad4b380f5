import { once } from 'node:events'
import { setTimeout as pause } from 'node:timers/promises'
import { parentPort, Worker, workerData } from 'node:worker_threads'
import { io, type Socket } from 'socket.io-client'
import { createRecordStore } from '#client/core/data/recordStore.ts'
import type { BrowserMessages, ServerMessages } from '#common/core/live.ts'
import { openCalls } from '#tests/benchCalls.ts'
import { taskEdit } from '#tests/taskEdit.ts'

interface Work {
  address: string
  people: number
  seconds: number
  changesInSecond: number
}
interface Heard {
  /** How long each change took until each page showed it. */
  delays: number[]
  /** So many of them there should be. */
  expected: number
  asked: number
  changes: number
}
interface Share extends Work {
  own: number
}

const threads = 4

/** These are open to all, and of the usual length. Ten people look at each. */
const lists = Array.from({ length: 71 }, (_, at) => at + 1).filter(at => at % 4 && at % 20 !== 1)
const listOf = (person: number) => lists[person % lists.length]!
/** A task that somebody's page shows. */
export const taskOf = (person: number) => `task-${listOf(person) - 1}`

/**
 * Pages with a list and the sidebar open. They share a few threads: one alone would be busier than the server, and measure
 * itself.
 */
export async function openPages(work: Work) {
  const workers = Array.from(
    { length: threads },
    (_, own) =>
      new Worker(`import('vite').then(({ runnerImport }) => runnerImport('./tests/benchPages.ts'))`, {
        eval: true,
        workerData: { ...work, own } satisfies Share,
      }),
  )
  const ask = (question: 'change' | 'hear') =>
    Promise.all(
      workers.map(async worker => {
        const answer = once(worker, 'message')
        worker.postMessage(question)
        return (await answer)[0] as Heard
      }),
    )
  const sum = (all: Heard[], field: 'expected' | 'asked' | 'changes') =>
    all.reduce((total, each) => total + each[field], 0)
  await ask('hear') // which they do once all pages are open

  return {
    /** Some of these people change tasks. Answers how long that took to be seen by each of the others, in order. */
    async change() {
      let heard = await ask('change')
      const isOver = () => heard.flatMap(({ delays }) => delays).length >= sum(heard, 'expected')
      for (let wait = 0; wait < 100 && !isOver(); wait++) {
        await pause(100)
        heard = await ask('hear')
      }
      const delays = heard.flatMap(each => each.delays)
      const missing = Math.max(0, sum(heard, 'expected') - delays.length)
      delays.push(...Array.from({ length: missing }, () => 10_000))
      return { delays: delays.sort((a, b) => a - b), asked: sum(heard, 'asked') / sum(heard, 'changes') }
    },
    close: () => Promise.all(workers.map(worker => worker.terminate())),
  }
}

const now = () => performance.timeOrigin + performance.now() // the same in all threads

async function work({ address, people, seconds, changesInSecond, own }: Share) {
  const heard: Heard = { delays: [], expected: 0, asked: 0, changes: 0 }

  /** What somebody's page does by itself, with the same store of records as in a browser. */
  async function openPage(person: number) {
    const ask = openCalls(address, `person-${person}`)
    const call: typeof ask = (...request) => {
      heard.asked++
      return ask(...request)
    }
    const store = createRecordStore(async ({ entity }, { after, ...search }) =>
      JSON.parse(
        await call('POST', `/entities/${entity}/filter`, { ...search, planningCursor: after, includeSnapshot: true }),
      ),
    )
    const open = { list_id: `list-${listOf(person)}`, parent_task_id: null, is_archived: false }
    const tasks = store.open(
      'Task',
      { query: open, projection: 'task_list', countBy: 'status', limit: 100 },
      'workspace',
    )
    const sidebar = store.open('List', { sort: 'name', limit: 100 }, 'workspace')
    const seen = new Set<string>()
    tasks.subscribe(() => {
      for (const { title = '' } of tasks.getState().records as { title?: string }[]) {
        const [, start] = /^Changed at (.+)/.exec(title) ?? []
        if (!start || seen.has(title)) continue
        seen.add(title)
        heard.delays.push(now() - Number(start))
      }
    })
    sidebar.subscribe(() => {})

    let counting: NodeJS.Timeout | undefined
    const countTasks = async () => {
      await call('POST', '/functions/getWorkOverview', { today: '2026-03-12' })
      counting = undefined
    }
    const socket: Socket<ServerMessages, BrowserMessages> = io(address, {
      auth: { token: `person-${person}` },
      transports: ['websocket'],
      forceNew: true,
    })
    socket.on('entities:changed', notices => {
      for (const { id, others = [], ...notice } of notices)
        for (const each of [id, ...others]) store.change({ ...notice, id: each, record: null })
      if (notices.some(({ entity }) => entity === 'Task'))
        counting ??= setTimeout(countTasks, 3000 + Math.random() * 4000)
    })
    socket.on('access:changed', workspaceId => store.reload({ workspaceId }))
    socket.on('events:missed', () => store.reload())
    await socket.emitWithAck('events:watch', { workspaceId: 'workspace' })
    while (tasks.getState().isLoading || sidebar.getState().isLoading) await pause(20)
    return { person, call, tasks: () => tasks.getState().records }
  }

  const everybody = Array.from({ length: people }, (_, person) => person)
  const mine = everybody.filter(person => person % threads === own)
  const pages: Awaited<ReturnType<typeof openPage>>[] = []
  for (let first = 0; first < mine.length; first += 3)
    pages.push(...(await Promise.all(mine.slice(first, first + 3).map(openPage))))

  const changed = new Set<string>() // a second title could hide the first before anybody sees it
  async function changeSomething() {
    const { person, call, tasks } = pages[Math.floor(Math.random() * pages.length)]!
    const isMine = (id: string) => Math.floor(Number(id.slice('task-'.length)) / 1000) % threads === own
    const left = tasks().filter(({ id }) => isMine(id) && !changed.has(id))
    if (!left.length) return
    const { id } = left[Math.floor(Math.random() * left.length)]!
    changed.add(id)
    heard.changes++
    heard.expected += everybody.filter(other => listOf(other) === listOf(person)).length
    await call('POST', `/tasks/${id}/edits`, taskEdit({ title: `Changed at ${now()}` }))
  }

  parentPort!.on('message', async question => {
    if (question === 'change') {
      heard.asked = 0
      const changes: Promise<void>[] = []
      for (const start = performance.now(); performance.now() < start + seconds * 1000;) {
        changes.push(changeSomething())
        await pause(start + (changes.length * 1000 * threads) / changesInSecond - performance.now())
      }
      await Promise.all(changes)
    }
    parentPort!.postMessage(heard)
  })
}
if (parentPort && (workerData as Share | null)?.own !== undefined) await work(workerData as Share)
