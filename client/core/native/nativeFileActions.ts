import { isAbortError } from '#client/core/http/requestErrors.ts'
import { nativeTransfer } from '#client/core/native/nativeTransfer.ts'
import { hasNativeTransfer, type PresentationResult, requireShellPlugin } from '#client/core/native/shell.ts'
import { writeNativeFile } from '#client/core/native/writeNativeFile.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

interface NativeFile {
  /** What the page has of it, or where the phone can fetch it. */
  blob?: Blob
  url?: string
  fileName: string
  headers?: Record<string, string>
  mimeType?: string
  /** Under this a copy in the cache is known again. */
  cacheKey?: string
  /** Under this the phone remembers what it has saved. */
  savedId?: string
  signal?: AbortSignal
  onProgress?: (bytes: number, total: number) => void
}

const MOST_COPIES = 32
const copies = new Map<string, { uri: string; path: string; mimeType: string }>() // the one used longest ago first
const cancelled: PresentationResult = { mode: 'cancelled' }

const files = () => requireShellPlugin('RiridaFiles')
const removeFolderOf = (path: string) =>
  files()
    .removeFolder({ path: path.slice(0, path.lastIndexOf('/')) })
    .catch(() => {})

registerAccountCleanup(async () => {
  const left = [...copies.values()]
  copies.clear()
  for (const { path } of left) await removeFolderOf(path)
})

/** The copy of a file in the cache, which the system may have cleared since. */
async function findCopy(key = '') {
  const copy = copies.get(key)
  const isThere =
    copy &&
    (
      await files()
        .exists({ path: copy.path })
        .catch(() => ({ exists: false }))
    ).exists
  if (isThere) return copy
  copies.delete(key)
  return undefined
}

export const hasSavedNativeFile = async (cacheKey: string) => !!(await findCopy(cacheKey))

const keepCopy = (key: string, copy: { uri: string; path: string; mimeType: string }) =>
  setWithLimit(copies, key, copy, MOST_COPIES)

/** The phone shows nothing over another application. */
const whileVisible = (signal?: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    const watching = new AbortController()
    const look = () => {
      if (document.visibilityState === 'hidden') return
      watching.abort()
      resolve()
    }
    const giveUp = () => {
      watching.abort()
      reject(new DOMException('The file is no longer wanted.', 'AbortError'))
    }
    document.addEventListener('visibilitychange', look, { signal: watching.signal })
    signal?.addEventListener('abort', giveUp, { signal: watching.signal })
    if (signal?.aborted) giveUp()
    else look()
  })

async function place(path: string, { blob, url = '', headers = {}, signal, onProgress }: NativeFile) {
  if (blob) return writeNativeFile(path, blob, { signal, onProgress })
  if (!url.startsWith('https://')) throw new Error('Native downloads require HTTPS.')
  if (!hasNativeTransfer()) {
    const response = await fetch(url, { headers, signal })
    if (!response.ok) throw new Error(`Download failed with status ${response.status}.`)
    return writeNativeFile(path, await response.blob(), { signal, onProgress })
  }
  const { address: downloadPath } = await files().addressOf({ path })
  const { status } = await nativeTransfer(
    { url, method: 'GET', downloadPath, headers, timeout: 0 },
    { signal, onProgress },
  )
  if (status >= 400) throw new Error(`Download failed with status ${status}.`)
}

/** Hands a file to the person by way of the phone: to keep it, or to open it with another application. */
export async function presentNativeFile(mode: 'save' | 'open' | 'openWith', file: NativeFile) {
  const { blob, fileName, mimeType = '', cacheKey, savedId, signal } = file
  const copy = savedId ? undefined : await findCopy(cacheKey)
  if (copy) {
    if (signal?.aborted) return cancelled
    keepCopy(cacheKey!, copy)
    return files()[mode]({ uri: copy.uri, mimeType: mimeType || copy.mimeType })
  }
  const folder = `ririda-files/${crypto.randomUUID()}`
  const path = `${folder}/${fileName}`
  let stays = false
  await files().createFolder({ path: folder })
  try {
    try {
      await place(path, file)
    } catch (error) {
      if (signal?.aborted || isAbortError(error)) return cancelled
      throw error
    }
    if (signal?.aborted) return cancelled
    await whileVisible(signal)
    const placed = { uri: (await files().addressOf({ path })).address, mimeType: mimeType || blob?.type || '' }
    const result = await files()[mode]({ ...placed, ...(savedId && { savedId }) })
    stays = result.mode === 'native-open' || (result.mode === 'native-save' && !!cacheKey)
    if (stays && cacheKey) keepCopy(cacheKey, { ...placed, path })
    return result
  } finally {
    if (!stays) await removeFolderOf(path)
  }
}

/** Whether the phone still has what was saved there under this id. */
export const checkDeviceDownload = async (id: string) => (await files().checkSaved({ id })).exists

export const openDeviceDownload = (id: string) => files().openSaved({ id })
