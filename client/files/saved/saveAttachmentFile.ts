import { downloadBlob, downloadFile } from '#client/core/files/downloads.ts'
import { fileError } from '#client/core/files/errors.ts'
import { fetchFileResponse } from '#client/core/files/fetchFileResponse.ts'
import { currentAccountWorkspace, savedFileId } from '#client/core/files/fileIdentity.ts'
import { safeFileName } from '#client/core/files/safeFileName.ts'
import { beginDesktopTransferActivity } from '#client/core/native/beginDesktopTransferActivity.ts'
import { hasFileActions } from '#client/core/native/shell.ts'
import { fileHost } from '#client/files/saved/fileHost.ts'
import { keepContent, type SavedFileRecord, writeSavedRecord } from '#client/files/saved/savedFileStore.ts'
import { findSavedFile, forgetOriginal, tellOfSavedFile } from '#client/files/shared/saved/savedFiles.ts'

declare global {
  interface Window {
    /** Only some browsers let the person choose a place. */
    showSaveFilePicker?: (options: {
      id: string
      startIn: 'downloads'
      suggestedName: string
    }) => Promise<FileSystemFileHandle>
  }
}

interface Saving {
  signal?: AbortSignal
  /** The second number is 0 where nobody knows how much there is. */
  onProgress?: (received: number, total?: number) => void
  workspaceId?: string
  /** Keeps it within the browser, and gives no file to the person. */
  inApp?: boolean
  /** Gives the person a file, and remembers nothing of it. */
  exportOnly?: boolean
  /** What is on the device already is not fetched again. */
  preferLocal?: boolean
  /** The person may choose the place. */
  usePicker?: boolean
}

/** Saves a file of a message on the device, and knows it again. False, if the person has changed their mind. */
export async function saveAttachmentFile(href: string, name: string, saving: Saving = {}) {
  const end = beginDesktopTransferActivity()
  return save(href, name, saving).finally(end)
}

async function save(href: string, name: string, saving: Saving) {
  const { signal, onProgress, workspaceId, inApp, exportOnly, preferLocal, usePicker } = saving
  const host = fileHost()
  const isOnPhone = hasFileActions()
  let place: FileSystemFileHandle | undefined
  if (usePicker && !inApp && !host && !isOnPhone)
    try {
      place = await window.showSaveFilePicker?.({
        id: 'ririda-chat',
        startIn: 'downloads',
        suggestedName: safeFileName(name),
      })
    } catch (error) {
      const { name: reason } = error as Error
      if (reason === 'AbortError') return false
      if (reason !== 'SecurityError' && reason !== 'NotAllowedError') throw error
    }
  // For another workspace the file has another name, also on the device.
  const id = await savedFileId(href, name, {
    ...currentAccountWorkspace(),
    ...(workspaceId && { workspace: workspaceId }),
  })

  let record: SavedFileRecord | undefined
  if (isOnPhone) {
    const { mode, tracked } = await downloadFile(href, name, { signal, onProgress, workspaceId, savedId: id })
    if (mode === 'cancelled') return false
    record = tracked ? { native: true } : { legacyNative: true }
  } else {
    const local = exportOnly || preferLocal ? (await findSavedFile(href, name))?.content : undefined
    const request = { signal, workspaceId, includeErrorDetails: true }
    const response = local ? responseOf(local) : await fetchFileResponse(href, request)
    const content = await receive(response, place, saving)
    if (place) {
      const { size, lastModified: modified } = await place.getFile()
      record = { handle: place, size, modified }
    } else if (inApp) await keepContent(id, content!)
    else if (host) {
      if (!(await host.save(id, content!, name))) return false
      record = host.record
    } else {
      await downloadBlob(content!, name)
      if (!exportOnly) await keepContent(id, content!).catch(() => {}) // the person has their file
    }
  }
  if (exportOnly) return true
  if (record) await writeSavedRecord(id, record).catch(() => {})
  forgetOriginal(id)
  tellOfSavedFile(href, name)
  return true
}

const responseOf = (content: Blob) =>
  new Response(content, {
    headers: { 'content-type': content.type || 'application/octet-stream', 'content-length': String(content.size) },
  })

/** How many bytes there are, if this is the whole file. */
function lengthOf({ status, headers }: Response) {
  const range = headers.get('content-range')
  if (status === 206 || range) {
    const [, last, total] = /^bytes 0-(\d+)\/(\d+)$/i.exec(range ?? '') ?? []
    if (!total || Number(last) + 1 !== Number(total)) throw fileError('INCOMPLETE_DOWNLOAD')
    return Number(total)
  }
  const isPlain = (headers.get('content-encoding') || 'identity') === 'identity' // else the length is of what is packed
  return (isPlain && Number(headers.get('content-length'))) || 0
}

/** Takes every byte of a file: to the place that the person has chosen, or into memory. */
async function receive(response: Response, place: FileSystemFileHandle | undefined, { signal, onProgress }: Saving) {
  const pieces: Uint8Array<ArrayBuffer>[] = []
  let writer: FileSystemWritableFileStream | undefined
  const reader = response.body?.getReader()
  try {
    const total = lengthOf(response)
    signal?.throwIfAborted()
    writer = await place?.createWritable()
    let received = 0
    for (let piece = await reader?.read(); piece?.value; piece = await reader?.read()) {
      signal?.throwIfAborted()
      if (writer) await writer.write(piece.value)
      else pieces.push(piece.value)
      received += piece.value.length
      onProgress?.(received, total)
    }
    signal?.throwIfAborted()
    if (total && received !== total) throw fileError('INCOMPLETE_DOWNLOAD')
    await writer?.close()
  } catch (error) {
    await writer?.abort().catch(() => {}) // no half of a file stays
    throw error
  } finally {
    await reader?.cancel().catch(() => {})
  }
  const type = response.headers.get('content-type') || 'application/octet-stream'
  return writer ? undefined : new Blob(pieces, { type })
}
