import { fork } from 'node:child_process'
import { on } from 'node:events'
import { availableParallelism } from 'node:os'
import { basename, join } from 'node:path'
import { Worker } from 'node:worker_threads'
import { Refusal, tooMuchWork } from '#server/core/errors.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'

interface Limits {
  seconds: number
  /** Of all that the process takes, some 60 for itself. */
  megabytes: number
  /** Of those that take much memory. */
  atOnce?: number
}

type Work = (input: never, parts: never[]) => unknown
interface Order {
  name: string
  input: unknown
  /** How many of these follow. */
  parts: number
  server: number
  megabytes: number
}
type Answer =
  | { result: unknown }
  | { refusal: Pick<Refusal, 'status' | 'code' | 'message' | 'details'> }
  | { failure: string }

/** Tests run the sources. */
const program = import.meta.filename.endsWith('.ts')
  ? join(import.meta.dirname, '../../../tests/worker.js')
  : join(import.meta.dirname, 'worker.js')

const PLACES = Math.max(5, availableParallelism())
const MOST_OF_ONE = Math.floor(PLACES / 2)
const takePlace = fewOfEach(PLACES, MOST_OF_ONE)
/** What may take minutes leaves two places to what people wait for, such as a mail that they open. */
const takeLongPlace = fewOfEach(PLACES - 2, MOST_OF_ONE)
const LONG_SECONDS = 60

/**
 * For what computes for long, or reads what strangers have sent: it runs in a process of its own, while this one goes on with all
 * else. Whatever exceeds the limits ends alone, and is refused. It has a file with its name:
 *
 *     // server/plants/countLeaves.worker.ts
 *     export const countLeaves = inWorker('countLeaves', async (picture: Buffer) => …, { seconds: 10, megabytes: 300 })
 *
 * Wherever that is called, `await countLeaves(person, picture)` answers. `person`: for whom it works, as `personOf` says. Input and answer
 * are copied as `structuredClone` does, which holds up this process if they are large: then hand over a buffer, the path of a file, or many
 * `parts`, which go one by one. The worker knows neither settings nor database.
 */
export function inWorker<Input, Result, Part = never>(
  name: string,
  work: (input: Input, parts: Part[]) => Result | Promise<Result>,
  limits: Limits,
) {
  const { atOnce = Infinity } = limits
  const takeTurn = fewOfEach(atOnce, Math.ceil(atOnce / 2))
  const call = (person: string, input: Input, signal?: AbortSignal, parts: readonly Part[] = []) => {
    const order = { name, input, parts: parts.length, server: process.pid, megabytes: limits.megabytes }
    const begin = () => takePlace(person, () => run(order, limits, signal, parts) as Promise<Result>)
    return takeTurn(person, () => (limits.seconds > LONG_SECONDS ? takeLongPlace(person, begin) : begin()))
  }
  return Object.assign(call, { work })
}

async function run(order: Order, { seconds, megabytes }: Limits, signal?: AbortSignal, parts: readonly unknown[] = []) {
  signal?.throwIfAborted()
  // It reads what strangers have written, and has no use for the server's secrets.
  const env = { TZ: process.env.TZ, PATH: process.env.PATH }
  // With little room for what is new, Node spends most of its time on moving that elsewhere.
  const young = `--max-semi-space-size=${Math.ceil(megabytes / 16)}`
  const execArgv = ['--enable-source-maps', `--max-old-space-size=${megabytes}`, young]
  const worker = fork(program, { env, execArgv, serialization: 'advanced' })
  const end = () => worker.kill('SIGKILL')
  const timer = setTimeout(end, seconds * 1000)
  signal?.addEventListener('abort', end)
  try {
    const answer = await new Promise<Answer | undefined>((resolve, reject) => {
      worker
        .once('message', resolve)
        .once('error', reject)
        .once('exit', (code, by) => {
          if (by) resolve(undefined)
          else reject(new Error(`The worker for ${order.name} has ended with ${code}`))
        })
      const send = (message: unknown) => new Promise(sent => worker.send(message as Order, sent))
      const sendAll = async () => {
        await send(order) // where this fails, the worker has ended
        for (const part of parts) await send(part)
      }
      sendAll().catch(reject) // not everything can be copied
    })
    signal?.throwIfAborted()
    if (!answer) throw tooMuchWork()
    if ('result' in answer) return answer.result
    if ('failure' in answer) throw new Error(answer.failure)
    const { status, code, message, details } = answer.refusal
    throw new Refusal(status, code, message, details)
  } finally {
    clearTimeout(timer)
    signal?.removeEventListener('abort', end)
    end()
  }
}

/** Ends a process that takes too much, or whose server has gone: it may be too busy to see that itself. */
const guard = `
  const { server, megabytes } = require('node:worker_threads').workerData
  setInterval(() => {
    if (process.ppid !== server || process.memoryUsage.rss() > megabytes * 2 ** 20) process.kill(process.pid, 'SIGKILL')
  }, 50)
`

/** The worker's own side: does what it is sent, with what these files define. */
export async function doWork(files: Record<string, () => Promise<unknown>>) {
  const messages = on(process, 'message')
  const next = async <Message>() => ((await messages.next()).value as [Message])[0]
  const { name, input, parts: count, ...limits } = await next<Order>()
  new Worker(guard, { eval: true, workerData: limits }).unref()
  const answer = (answer: Answer) => process.send!(answer)
  try {
    const [, load] = Object.entries(files).find(([path]) => basename(path) === `${name}.worker.ts`) ?? []
    if (!load) throw new Error(`There is no ${name}.worker.ts`)
    const { work } = ((await load()) as Record<string, { work: Work }>)[name]!
    const parts: never[] = []
    while (parts.length < count) parts.push(await next())
    answer({ result: await work(input as never, parts) })
  } catch (error) {
    if (!(error instanceof Refusal)) return answer({ failure: String((error as Error)?.stack ?? error) })
    const { status, code, message, details } = error
    answer({ refusal: { status, code, message, details } })
  }
}
