import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { clearAttachmentStores } from '#client/core/files/attachmentStore.ts'
import {
  applyAttachmentUploadProgress,
  completeAttachmentUpload,
  createPendingAttachment,
  type UploadProgressEvent,
} from '#client/core/files/uploadEntries.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import { waitForUploadSlot } from '#client/core/files/waitForUploadSlot.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { isAppShellHeld } from '#client/core/navigation/appShellHolds.ts'

let answers: (object | number)[]
let sent: PreparedRequest[]
const { transport } = httpClient
const { origin } = window.location
const file = new File(['Bread'], 'bread.txt', { type: 'text/plain' })

const refusal = (status: number, data: object = {}) =>
  new RequestError('Refused', '', undefined, { status, data } as RequestError['response'])

beforeEach(() => {
  sent = []
  vi.useFakeTimers()
  httpClient.transport = async config => {
    sent.push(config)
    const answer = answers.shift()!
    if (typeof answer === 'number') throw refusal(answer)
    return { status: 200, data: answer }
  }
})
afterEach(() => {
  httpClient.transport = transport
  vi.useRealTimers()
})

test('the page is not loaded anew by itself while a file is on its way', async () => {
  answers = [{ file_url: '/api/uploads/platform/1' }, 403]
  for (const outcome of ['done', 'refused']) {
    const upload = uploadFile({ file, purpose: 'clip' }).then(
      () => 'done',
      () => 'refused',
    )
    expect(isAppShellHeld()).toBe(true)
    expect([await upload, isAppShellHeld()]).toEqual([outcome, false])
  }
})

test('an upload says what the file is for, the file last, and answers with whole addresses', async () => {
  answers = [{ proxy_url: '/api/uploads/platform/1', file_name: 'bread.txt' }]
  const upload = { file, purpose: 'clip', taskId: 'other', task_id: 'oven', segmentIndex: 0, call_id: '' } as const
  const address = `${origin}/api/uploads/platform/1`
  expect(await uploadFile(upload)).toMatchObject({
    file_url: address,
    fileUrl: address,
    media_url: address,
    downloadUrl: address,
    external_url: '',
    file_name: 'bread.txt',
  })
  expect([...(sent[0]!.data as FormData)].map(([name, value]) => [name, value instanceof File || value])).toEqual([
    ['purpose', 'clip'],
    ['task_id', 'oven'],
    ['segment_index', '0'],
    ['file', true],
  ])

  answers = [{ file_url: '[object Object]' }]
  await expect(uploadFile(upload)).rejects.toThrow('The file upload was not confirmed. Please retry the upload.')
})

test('an upload waits for a server that is being updated, but not for another person', async () => {
  answers = [502, { media_url: '/a' }, 503, { media_url: '/b' }]
  const waits: (boolean | undefined)[] = []
  const upload = () =>
    uploadFile({ file, purpose: 'room_file', onUploadProgress: event => waits.push(event.uploadWaiting) })
  const first = upload()
  await vi.advanceTimersByTimeAsync(3000)
  expect(await first).toMatchObject({ file_url: `${origin}/a` })
  expect(waits).toEqual([false, true, false])

  const second = upload().catch((error: Error) => error)
  await vi.advanceTimersByTimeAsync(2000)
  clearAttachmentStores() // as when they sign out
  await vi.advanceTimersByTimeAsync(2000)
  expect(await second).toMatchObject({ name: 'AbortError', message: 'Upload session changed.' })
  expect(sent).toHaveLength(3)
})

test.each([
  [undefined, [3, 3, 4, 8, 15, 15]],
  [60, [15, 15, 15, 15, 15, 15]],
])('a server that asks for %s seconds is asked again after %j', async (retryAfterSeconds, delays) => {
  const waited: number[] = []
  const error = refusal(503, { retryAfterSeconds })
  const wait = async (ms: number) => {
    waited.push(ms / 1000)
    vi.setSystemTime(Date.now() + ms)
  }
  await expect(waitForUploadSlot(() => Promise.reject(error), { wait })).rejects.toBe(error)
  expect(waited.slice(0, 6)).toEqual(delays)
  expect(waited.reduce((sum, seconds) => sum + seconds)).toBe(1800)
})

test('who gives an upload up while it waits waits no longer', async () => {
  const stop = new AbortController()
  const upload = waitForUploadSlot(() => Promise.reject(refusal(503)), { signal: stop.signal })
  await vi.advanceTimersByTimeAsync(1000)
  stop.abort()
  await expect(upload).rejects.toMatchObject({ name: 'AbortError' })
})

test('an editor sees a file from its choice until it is stored', () => {
  const entry = createPendingAttachment(file, { id: 'a' })
  const other = createPendingAttachment(new File([], 'Voice note 3.webm'))
  expect([other.attachment_kind, createPendingAttachment(new File([], 'invoice note.pdf')).attachment_kind]).toEqual([
    'voice_note',
    undefined,
  ])
  let list: readonly ReturnType<typeof createPendingAttachment>[] = [entry, other]
  const after = (event: UploadProgressEvent) => {
    list = applyAttachmentUploadProgress(list, 'a', event)
    const { upload_progress, upload_waiting, upload_finalizing } = list[0]!
    return [upload_progress, !!upload_waiting, !!upload_finalizing]
  }
  expect(after({ loaded: 2, total: 5, uploadWaiting: false })).toEqual([40, false, false])
  const before = list
  expect(after({ loaded: 2, total: 5 })).toEqual([40, false, false])
  expect(list).toBe(before)
  expect(after({ loaded: 0, total: 5, uploadWaiting: true })).toEqual([40, true, false])
  expect(after({ loaded: 5, total: 5 })).toEqual([100, true, false])
  expect(after({ loaded: 5, total: 5, uploadWaiting: false })).toEqual([100, false, true])
  expect(list[1]).toBe(other)

  const answer = { media_url: '/m', file_url: '/f', storage_key: 'k' }
  expect(completeAttachmentUpload(list[0]!, answer, file, { file_name: 'Bread.txt', unknown: 1 })).toMatchObject({
    id: 'a',
    file_url: '/f',
    media_url: '/m',
    name: 'Bread.txt',
    type: 'text/plain',
    size: 5,
    storageKey: 'k',
    upload_status: 'ready',
    upload_finalizing: false,
  })
})
