import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import type { UploadProgressEvent } from '#client/core/files/uploadEntries.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import type { RequestOptions, SendingProgress } from '#client/core/http/sendByBrowser.ts'
import { whileConnected } from '#client/core/http/whileConnected.ts'
import { type NewUpload, PART_BYTES, type PartialUpload } from '#common/files/uploads.ts'

/** By which the server knows files that are on their way: whoever sends the same one again goes on with it. */
const ids = new WeakMap<Blob, string>()

/** Has a file go on with what has arrived of it under this id, as after a reload. */
export const continueUpload = (file: Blob, id: string) => void ids.set(file, id)

export function uploadIdOf(file: Blob) {
  const id = ids.get(file) ?? newClientRequestId('upload')
  ids.set(file, id)
  return id
}

/** Without a word from the other side for so long, the connection is lost, whatever the browser thinks of it. */
const PATIENCE_MS = 90_000
const MOST_ATTEMPTS = 6

interface Sending {
  requestWorkspaceId?: string
  signal?: AbortSignal
  headers?: Record<string, string>
  onProgress: (event: UploadProgressEvent) => void
}

/** Asks the server how much it has of a file. The first time it begins it. */
export const beginUpload = async (upload: NewUpload, options?: RequestOptions) =>
  (await httpClient.post<PartialUpload>('/uploads/parts', upload, { timeout: PATIENCE_MS, ...options })).data

/** Sends what comes from this byte on. */
export async function sendPart(id: string, offset: number, part: Blob, options?: RequestOptions) {
  const form = new FormData()
  form.append('offset', String(offset))
  form.append('file', part)
  return (await httpClient.post<PartialUpload>(`/uploads/parts/${id}`, form, { timeout: PATIENCE_MS, ...options })).data
}

/** Sends a large file part by part. After a lost connection the server says how much it has, and it goes on from there. */
export async function sendInParts(
  file: Blob,
  upload: Omit<NewUpload, 'id' | 'size'>,
  { requestWorkspaceId, signal, headers, onProgress }: Sending,
) {
  const id = uploadIdOf(file)
  const options = { requestWorkspaceId, signal, headers }
  const begin = () => beginUpload({ ...upload, id, size: file.size }, options)
  // Nobody wants it any more, so nothing of it stays on the server. Without this it goes by itself after some days.
  function giveUp() {
    ids.delete(file)
    httpClient.delete(`/uploads/parts/${id}`, { headers, skipAuthRedirect: true }).catch(() => {})
  }
  signal?.addEventListener('abort', giveUp, { once: true })

  let state = await whileConnected(begin, signal)
  for (let failures = 0; !state.file;) {
    const { offset } = state
    // A slow line may not bring a whole part through in time.
    const part = file.slice(offset, offset + Math.ceil(PART_BYTES / 4 ** failures))
    const onUploadProgress = ({ loaded, total = loaded, uploadPreparing }: SendingProgress) => {
      const sent = offset + part.size * Math.min(1, loaded / (total || 1))
      onProgress({ loaded: sent, total: file.size, lengthComputable: true, uploadPreparing })
    }
    try {
      state = await sendPart(id, offset, part, { ...options, onUploadProgress })
    } catch (error) {
      if (!isNetworkError(error) || signal?.aborted || failures === MOST_ATTEMPTS) throw error
      state = await whileConnected(begin, signal)
    }
    failures = state.offset > offset ? 0 : failures + 1
  }
  signal?.removeEventListener('abort', giveUp)
  ids.delete(file)
  return state.file
}
