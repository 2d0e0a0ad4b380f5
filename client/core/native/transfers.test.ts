/*
 * Sends forms through `httpClient` to a pretend phone that has a cache and a transfer plugin, and
 * looks at what arrives, what the caller hears and what stays behind. An upload is written to the
 * cache in slices, `start` reads it back from there, and the test's `answer` decides how the
 * transfer ends. `beforeEach` renews this state, so a test replaces `answer` before it posts. The
 * last two tests need no phone: they check the multipart text and the desktop's activity messages
 * directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { isAbortError, isNetworkError } from '#client/core/http/requestErrors.ts'
import { beginDesktopTransferActivity } from '#client/core/native/beginDesktopTransferActivity.ts'
import { buildMultipartBody } from '#client/core/native/nativeUploadAdapter.ts'
import type { NativeTransferRequest, TransferNotice } from '#client/core/native/shell.ts'

type Started = NativeTransferRequest & { id: string }

/** The cache of a phone, and how its shell answers a transfer. */
let cache: Map<string, string[]>
let sent: (Started & { body: string })[]
let answer: (request: Started) => Promise<{ status: number; data: string }>
let notify: (notice: TransferNotice) => void = () => {}

beforeEach(() => {
  cache = new Map()
  sent = []
  answer = async () => ({ status: 200, data: '{"file_url":"/uploads/plan"}' })
  const plugins = {
    RiridaFiles: {
      createFolder: async () => {},
      // `write` begins the file anew and `append` needs it to exist, so slices that come in the
      // wrong order fail here or lose data.
      write: async ({ path, data }: Record<string, string>) => void cache.set(path!, [data!]),
      append: async ({ path, data }: Record<string, string>) => void cache.get(path!)!.push(data!),
      addressOf: async ({ path }: { path: string }) => ({ address: `file:///cache/${path}` }),
      // Only the entry `body` in the named folder goes, so an empty cache afterwards shows that
      // the right folder was removed.
      removeFolder: async ({ path }: { path: string }) => void cache.delete(`${path}/body`),
    },
    RiridaTransfers: {
      async on(_: string, listener: typeof notify) {
        notify = listener
        return async () => {}
      },
      async start(request: Started) {
        const slices = cache.get(request.uploadPath!.replace('file:///cache/', ''))!
        // Slices are decoded one by one: 512 * 1024 bytes leave a remainder of 2 when divided by
        // 3, so a full slice ends in base64 padding, and the joined text could not be decoded at
        // once.
        sent.push({ ...request, body: slices.map(atob).join('') })
        return { ...(await answer(request)), headers: {} }
      },
      cancel: async () => {},
    },
  }
  vi.stubGlobal('riridaShell', { platform: 'ios', plugins })
})
afterEach(() => vi.unstubAllGlobals())

function formWith(size: number) {
  const form = new FormData()
  form.append('purpose', 'task')
  form.append('file', new File(['x'.repeat(size)], 'plan.txt', { type: 'text/plain' }))
  return form
}

test('a phone sends a file by itself, byte for byte, and tells how far it is', async () => {
  const seen: unknown[] = []
  answer = async ({ id }) => {
    // Notices of all transfers reach the same listener. This one has a foreign id, and its 1 of 2
    // must not show up in `seen`.
    notify({ id: 'another', bytes: 1, total: 2 })
    notify({ id, bytes: 5, total: 10 })
    return { status: 200, data: '{"file_url":"/uploads/plan"}' }
  }
  // 600,000 bytes are more than one slice of 524,288, so the body needs a `write` and then an
  // `append`.
  const { data } = await httpClient.post('/uploads', formWith(600_000), {
    onUploadProgress: ({ loaded, total, uploadPreparing }) => seen.push([loaded, total, uploadPreparing]),
  })
  expect(data).toEqual({ file_url: '/uploads/plan' })
  const [{ url, method, headers, body }] = sent as [(typeof sent)[0]]
  expect([url, method]).toEqual([new URL('/api/uploads', window.location.href).href, 'POST'])
  // The boundary differs from upload to upload, so it is taken from the header to build the
  // expected body with the same one.
  const boundary = /^multipart\/form-data; boundary=(Ririda[0-9a-f]{32})$/.exec(headers['Content-Type']!)![1]!
  expect(body).toBe(await buildMultipartBody(formWith(600_000), boundary).text())
  // The total is the length of the whole multipart body, not of the file. `uploadPreparing` is
  // true while the body is being put into the cache, and the phone's own notices come without it.
  expect(seen).toEqual([
    [0, body.length, true],
    [0, body.length, false],
    [5, 10, undefined],
  ])
  expect(cache.size).toBe(0)
})

test('a refusal, a lost connection and a change of mind are told apart, and leave nothing in the cache', async () => {
  answer = async () => ({ status: 413, data: '{"message":"Too large"}' })
  const refusal = { code: 'ERR_BAD_REQUEST', response: { status: 413, data: { message: 'Too large' } } }
  await expect(httpClient.post('/uploads', formWith(1))).rejects.toMatchObject(refusal)

  answer = () => Promise.reject(new Error('offline'))
  expect(isNetworkError(await httpClient.post('/uploads', formWith(1)).catch(error => error))).toBe(true)

  const controller = new AbortController()
  // The shell rejects here just as it does for a lost connection, so only the aborted signal can
  // tell the two apart.
  answer = () => {
    controller.abort()
    return Promise.reject(new Error('stopped'))
  }
  const { signal } = controller
  expect(isAbortError(await httpClient.post('/uploads', formWith(1), { signal }).catch(error => error))).toBe(true)
  // All three requests reached the shell, and their bodies were removed although none of them
  // succeeded.
  expect([sent.length, cache.size]).toEqual([3, 0])
})

test('no name can break out of the form', async () => {
  const form = new FormData()
  form.append('a"b', 'one\r\ntwo')
  form.append('file', new File(['bytes'], 'x\r\ny"'))
  // Quotes become `%22`, and in the file name CR and LF become a space each, hence the two spaces
  // in `x  y`. The line break in the field's value stays, because a value ends only at the
  // boundary. A file without a type is sent as `application/octet-stream`.
  expect(await buildMultipartBody(form, 'B').text()).toBe(
    [
      '--B',
      'Content-Disposition: form-data; name="a%22b"',
      '',
      'one\r\ntwo',
      '--B',
      'Content-Disposition: form-data; name="file"; filename="x  y%22"',
      'Content-Type: application/octet-stream',
      '',
      'bytes',
      '--B--',
      '',
    ].join('\r\n'),
  )
})

test('a desktop stays awake from the beginning of a transfer to its end', async () => {
  beginDesktopTransferActivity()() // in a browser there is nobody to tell
  const told: string[] = []
  const postMessage = async ({ action, id }: { action: string; id: string }) => void told.push(`${action} ${id}`)
  vi.stubGlobal('webkit', { messageHandlers: { riridaTransferActivity: { postMessage } } })
  const end = beginDesktopTransferActivity()
  end()
  // The second call must send nothing, so that one beginning has exactly one end.
  end()
  await vi.waitFor(() => expect(told).toHaveLength(2))
  // The end must carry the id of its beginning: the first message with `begin` replaced has to
  // equal the second.
  expect(told).toEqual([expect.stringMatching(/^begin /), told[0]!.replace('begin', 'end')])
})
