import { addRecordingPart, finishRecording } from '#client/calls/data.ts'
import { HAS_RECORDED } from '#client/calls/deviceKeys.ts'
import { createListeners } from '#client/core/createListeners.ts'
import { openStore } from '#client/core/device/openStore.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import { pauseOrOnline } from '#client/core/http/pauseOrOnline.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'

/** A recording that is not whole on the server yet. */
export interface PendingRecording {
  id: string
  /** Whose it is, by e-mail: nobody else at this device sends it. */
  owner: string
  fileName: string
  startedAt: number
  endedAt: number
  /** How many pieces there are, and how many of these the server has. */
  count: number
  sent: number
  /** Nothing more is recorded. */
  isOver: boolean
}

const pieces = openStore<Blob>('ririda-recording-pieces')
const jobs = openStore<PendingRecording>('ririda-recordings')
const keyOf = (id: string, index: number) => `${id} ${String(index).padStart(6, '0')}`

interface Shown extends PendingRecording {
  error?: unknown
}
let shown: readonly Shown[] = []
const listeners = createListeners()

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

async function change(id: string, patch: (job: PendingRecording) => Partial<PendingRecording>) {
  const next = await jobs.update(id, job => ({ ...job, ...patch(job) }))
  if (next) show(id, next)
  return next
}

const lockOf = (id: string) => `ririda-recording:${id}`
const PAUSES_MS = [4_000, 8_000, 16_000, 32_000, 64_000, 128_000, 256_000]

/** Sends what the server does not have, in order, and is done only when it has all. */
async function send(id: string): Promise<void> {
  for (let failures = 0; ;) {
    const job = await jobs.get(id)
    if (!job) return
    try {
      if (job.sent < job.count) {
        const piece = await pieces.get(keyOf(id, job.sent))
        if (!piece) throw new Error('A piece of this recording is gone.')
        const { file_url } = await uploadFile({ file: piece, purpose: 'call_recording', recording_id: id })
        const address = new URL(file_url, location.origin).pathname
        await addRecordingPart({ recordingId: id, index: job.sent, file_url: address, size: piece.size })
        await change(id, ({ sent }) => ({ sent: sent + 1 }))
      } else if (job.isOver) {
        const { count, fileName, startedAt, endedAt } = job
        const { missing } = await finishRecording({ recordingId: id, count, fileName, durationMs: endedAt - startedAt })
        if (missing.length) {
          await change(id, () => ({ sent: missing[0] }))
          continue
        }
        await pieces.remove(id)
        await jobs.remove(id)
        show(id)
        if (!(await jobs.list()).length) deviceStorage.remove(HAS_RECORDED)
        return
      } else return // more will come
      failures = 0
    } catch (error) {
      show(id, { ...job, error })
      const pause = PAUSES_MS[Math.min(failures++, PAUSES_MS.length - 1)]!
      await pauseOrOnline(pause, endNow => retries.set(id, endNow))
    }
  }
}
const retries = new Map<string, () => void>()
export const retryRecording = (id: string) => retries.get(id)?.()

/** Goes on with what an earlier page has left, unless another tab is at it. */
export async function sendLeftRecordings(owner: string) {
  for (const { id, owner: whose } of await jobs.list())
    if (whose === owner)
      void navigator.locks.request(lockOf(id), { ifAvailable: true }, async lock => {
        if (!lock || !(await change(id, () => ({ isOver: true })))) return
        await send(id)
      })
}

/** All of it that this device has, as a film to keep. */
export async function copyOfRecording(id: string) {
  return new Blob(await pieces.list(id), { type: 'video/webm' })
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
  const fileName = `call-${label.replaceAll(/[\s/\\:*?"<>|]+/g, '-').slice(0, 80)}-${new Date(startedAt).toISOString().slice(0, 10)}.webm`
  let release = () => {}
  void navigator.locks.request(lockOf(id), () => new Promise<void>(resolve => (release = resolve)))
  deviceStorage.set(HAS_RECORDED, 'true')
  await jobs.put(id, { id, owner, fileName, startedAt, endedAt: startedAt, count: 0, sent: 0, isOver: false })

  let hasBegun = false
  let last = Promise.resolve<unknown>(undefined)
  let sending = Promise.resolve()
  const recorder = new MediaRecorder(stream, { mimeType: 'video/webm', videoBitsPerSecond: 1_500_000 })
  recorder.addEventListener('dataavailable', ({ data }) => {
    if (!data.size) return
    hasBegun = true
    const keep = async () => {
      const job = await jobs.get(id)
      if (!job) return
      await pieces.put(keyOf(id, job.count), data)
      await change(id, ({ count }) => ({ count: count + 1, endedAt: Date.now() }))
      sending = sending.then(() => send(id))
    }
    last = last.then(keep).catch((error: unknown) => {
      console.warn('This device has no room for more of the recording:', error)
      onFull()
    })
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
    await change(id, () => ({ isOver: true, endedAt: Date.now() }))
    sending = sending.then(() => send(id))
    void sending.finally(() => release())
  }
}
