import { finishRecording } from '#client/calls/data.ts'
import { HAS_RECORDED } from '#client/calls/deviceKeys.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { openStore } from '#client/core/device/openStore.ts'
import { beginUpload, sendPart } from '#client/core/files/sendInParts.ts'
import { pauseOrOnline } from '#client/core/http/pauseOrOnline.ts'
import { refusalStatus } from '#client/core/http/requestErrors.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

/** Why the server does not take a recording, so that it is sent again only when somebody wants that. */
const problems = { 400: 'rejected', 401: 'sign_in', 403: 'permission', 404: 'rejected', 413: 'too_large' } as const
export type Problem = (typeof problems)[keyof typeof problems]

/** A recording that does not stand in its place yet. Until then this device keeps all of it. */
export interface PendingRecording {
  id: string
  /** Whose it is, by e-mail: nobody else at this device sends it. */
  owner: string
  fileName: string
  startedAt: number
  endedAt: number
  /** How many bytes each piece has, and how many of them all the server has. */
  sizes: number[]
  received: number
  /** Nothing more is recorded. */
  isOver: boolean
  problem?: Problem
}

const pieces = openStore<Blob>('ririda-recording-pieces')
/** An earlier version has noted less. */
type Kept = Omit<PendingRecording, 'sizes' | 'received'> & Partial<PendingRecording>
const jobs = openStore<Kept>('ririda-recordings')
const keyOf = (id: string, index: number) => `${id} ${String(index).padStart(6, '0')}`

/** Pieces for which the device has no room: they are gone with the page, and from here once the server has them. */
const unstored = new Map<string, Blob>()
const MOST_UNSTORED = 256 * 2 ** 20
const sum = (sizes: number[]) => sizes.reduce((sum, size) => sum + size, 0)

interface Shown extends PendingRecording {
  error?: unknown
  /** The device has no room for all of it. */
  isUnstored?: boolean
}
let shown: readonly Shown[] = []
const listeners = createListeners()
const find = (id: string) => shown.find(each => each.id === id)

function show(id: string, next?: Shown) {
  const rest = shown.filter(each => each.id !== id)
  shown = next ? [...rest, next] : rest
  listeners.tell()
}

/** What waits to be sent from this device. */
export const pendingRecordings = {
  subscribe: listeners.subscribe,
  getSnapshot: () => shown,
}

/** Only the tab that holds its lock changes a recording. What the device has no room to keep, this page still knows. */
function change(id: string, patch: Partial<Shown>) {
  const job = find(id)
  if (!job) return
  const { error, isUnstored, ...kept } = { ...job, ...patch }
  show(id, { ...kept, error, isUnstored })
  jobs.put(id, kept).catch(() => {})
}

const lockOf = (id: string) => `ririda-recording:${id}`
const PAUSES_MS = [4_000, 8_000, 16_000, 32_000, 64_000, 128_000, 256_000]
const LOOK_AGAIN_MS = 2_000

/** What the server does not have of the piece that comes next. */
async function readNext({ id, sizes, received }: PendingRecording) {
  let [index, start] = [0, 0]
  while (start + sizes[index]! <= received) start += sizes[index++]!
  const key = keyOf(id, index)
  const piece = unstored.get(key) ?? (await pieces.get(key))
  if (!piece) throw new Error('A piece of this recording is gone.')
  return { key, rest: piece.slice(received - start) }
}

/** Sends what the server does not have, in order, and is done only when the whole stands in its place. */
async function send(id: string): Promise<void> {
  let isSure = agreed.has(id)
  for (let failures = 0; ;) {
    const job = find(id)
    if (!job || job.problem) return
    const { fileName, sizes, received, startedAt, endedAt } = job
    try {
      if (!isSure) {
        const upload = { id, purpose: 'call_recording', name: fileName, type: 'video/webm' } as const
        const { offset, file } = await beginUpload(upload)
        // After a day the server waits no longer, and has put what there was into its place.
        const isClosed = !!file && offset < sum(sizes)
        change(id, { received: offset, error: undefined, problem: isClosed ? 'rejected' : undefined })
        agreed.add(id)
        isSure = true
      } else if (received < sum(sizes)) {
        const { key, rest } = await readNext(job)
        const { offset } = await sendPart(id, received, rest)
        if (offset < received + rest.size) throw new Error('A piece of this recording has not arrived whole.')
        change(id, { received: offset, error: undefined })
        unstored.delete(key)
      } else if (job.isOver) {
        const whole = { recordingId: id, size: received, fileName, durationMs: endedAt - startedAt }
        const answer = await finishRecording(whole)
        if (answer.isSaved) return await forget(id)
        change(id, { received: answer.received, error: undefined })
        if (answer.received === received) await pauseOrOnline(LOOK_AGAIN_MS)
      } else return // more will come
      failures = 0
    } catch (error) {
      const problem = problems[refusalStatus(error) as keyof typeof problems] as Problem | undefined
      change(id, { error, problem })
      agreed.delete(id)
      isSure = false
      if (problem) return
      const pause = PAUSES_MS[Math.min(failures++, PAUSES_MS.length - 1)]!
      await pauseOrOnline(pause, endNow => retries.set(id, endNow))
    }
  }
}
/** Recordings of which this page knows how much the server has. */
const agreed = new Set<string>()
const retries = new Map<string, () => void>()

async function forget(id: string) {
  await pieces.remove(id)
  await jobs.remove(id)
  show(id)
  if (!(await jobs.list()).length) deviceStorage.remove(HAS_RECORDED)
}

/** Sends a recording that is over, unless another tab is at it. */
const sendAlone = (id: string) =>
  navigator.locks.request(lockOf(id), { ifAvailable: true }, async lock => {
    const job = lock && (find(id) ?? (await jobs.get(id)))
    if (!job) return
    const sizes = job.sizes ?? (await pieces.list(id)).map(({ size }) => size)
    show(id, { received: 0, ...job, sizes, isOver: true })
    await send(id)
  })

export function retryRecording(id: string) {
  const hasProblem = !!find(id)?.problem
  change(id, { problem: undefined, error: undefined })
  if (hasProblem) void sendAlone(id)
  else retries.get(id)?.()
}

/** Goes on with what an earlier page has left. */
export async function sendLeftRecordings(owner: string) {
  for (const { id, owner: whose } of await jobs.list()) if (whose === owner) void sendAlone(id)
}

/** All of it that this device has, as a film to keep. */
export async function copyOfRecording(id: string) {
  const { sizes = [] } = find(id) ?? {}
  const parts = sizes.map(async (_, index) => unstored.get(keyOf(id, index)) ?? (await pieces.get(keyOf(id, index))))
  return new Blob(
    (await Promise.all(parts)).filter(part => !!part),
    { type: 'video/webm' },
  )
}

const PIECE_MS = 5_000
/** For so long a recording that ends at once waits for its first picture. */
const [LOOKS, LOOK_MS] = [50, 100]

/** Records a stream. Each piece is on the device before it is sent, so that a closed tab loses none. */
export async function recordStream(
  stream: MediaStream,
  { id, owner, label, onFull }: { id: string; owner: string; label: string; onFull: () => void },
) {
  const startedAt = Date.now()
  const fileName = `call ${label
    .replaceAll(/[\s/\\:*?"<>|]+/g, ' ')
    .trim()
    .slice(0, 80)} ${new Date(startedAt).toISOString().slice(0, 10)}.webm`
  let release = () => {}
  void navigator.locks.request(lockOf(id), () => new Promise<void>(resolve => (release = resolve)))
  deviceStorage.set(HAS_RECORDED, 'true')
  const job = { id, owner, fileName, startedAt, endedAt: startedAt, sizes: [], received: 0, isOver: false }
  show(id, job)
  change(id, {})

  let hasBegun = false
  let last = Promise.resolve<unknown>(undefined)
  let sending = Promise.resolve()
  const recorder = new MediaRecorder(stream, { mimeType: 'video/webm', videoBitsPerSecond: 1_500_000 })
  recorder.addEventListener('dataavailable', ({ data }) => {
    if (!data.size) return
    hasBegun = true
    const keep = async () => {
      const { sizes = [], isUnstored } = find(id) ?? {}
      const key = keyOf(id, sizes.length)
      const isStored = await pieces.put(key, data).then(
        () => true,
        () => false,
      )
      if (!isStored) unstored.set(key, data)
      change(id, { sizes: [...sizes, data.size], endedAt: Date.now(), isUnstored: isUnstored || !isStored })
      sending = sending.then(() => send(id))
      if (sum([...unstored.values()].map(({ size }) => size)) > MOST_UNSTORED) onFull()
    }
    last = last.then(keep)
  })
  recorder.start(PIECE_MS)

  return async function stop() {
    // On a slow device the first picture comes late, and without one there is no film.
    for (let look = 0; look < LOOKS && !hasBegun && recorder.state === 'recording'; look++) {
      recorder.requestData()
      await new Promise(resolve => setTimeout(resolve, LOOK_MS))
    }
    if (recorder.state !== 'inactive') {
      const stopped = new Promise(resolve => recorder.addEventListener('stop', resolve, { once: true }))
      recorder.stop()
      await stopped
    }
    await last
    change(id, { isOver: true, endedAt: Date.now() })
    sending = sending.then(() => send(id))
    void sending.finally(() => release())
  }
}
