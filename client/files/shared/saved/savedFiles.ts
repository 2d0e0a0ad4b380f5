import { savedFileId, fileCacheKey, type currentAccountWorkspace } from '#client/core/files/fileIdentity.ts'
import { openFile } from '#client/core/files/openFile.ts'
import { hasFileActions } from '#client/core/native/shell.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { findFileHandle } from '#client/files/saved/fileHandles.ts'
import { fileHost } from '#client/files/saved/fileHost.ts'
import {
  contentOf,
  keepContent,
  readSavedRecord,
  type SavedFileRecord,
  writeSavedRecord,
} from '#client/files/saved/savedFileStore.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

declare global {
  interface WindowEventMap {
    /** A file is now on this device, or it turns out that it no longer is. */
    'ririda:chat-file-saved': CustomEvent<{ href: string; name: string; missing: boolean }>
  }
}

export const tellOfSavedFile = (href: string, name: string, missing = false) =>
  window.dispatchEvent(new CustomEvent('ririda:chat-file-saved', { detail: { href, name, missing } }))

/** A copy of a file on this device. */
export interface SavedCopy {
  /** The person has sent it from here. */
  isOriginal: boolean
  /** What is in it, where the page may read it. */
  content?: Blob
  record?: SavedFileRecord
}

const MOST_ORIGINALS = 48
/** What has been sent from this page, by its id: the oldest first. */
const originals = new Map<string, File>()
registerAccountCleanup(() => originals.clear())

export const forgetOriginal = (id: string) => void originals.delete(id)

/** Knows a file again that somebody has sent from here: it opens without being fetched. */
export async function rememberOriginalFile(
  href: string,
  name: string,
  file: File,
  scope?: ReturnType<typeof currentAccountWorkspace>,
) {
  if (!href || href === '#') return
  const id = await savedFileId(href, name, scope)
  setWithLimit(originals, id, file, MOST_ORIGINALS)
  tellOfSavedFile(href, name)
  const record = await durableRecord(id, file).catch(() => undefined)
  if (!record) return
  await writeSavedRecord(id, record).then(
    () => {
      forgetOriginal(id)
      tellOfSavedFile(href, name)
    },
    () => {}, // it is known until the page closes
  )
}

async function durableRecord(id: string, file: File): Promise<SavedFileRecord | undefined> {
  const handle = await findFileHandle(file)
  if (handle) return { handle, size: file.size, modified: file.lastModified, original: true }
  const host = fileHost()
  return host && (await host.rememberOriginal(id, file)) ? { ...host.record, original: true } : undefined
}

/** The copy of a file on this device, if there is one that is still there. */
export async function findSavedFile(href: string, name: string): Promise<SavedCopy | null> {
  if (!href || href === '#') return null
  const id = await savedFileId(href, name)
  const record = await readSavedRecord(id).catch(() => undefined)
  const original = originals.get(id)
  if (!record && !original) return null
  const found = record ? await lookUp(record, id, href, name) : await readOriginal(original!)
  if (found) return found
  if (!record) forgetOriginal(id)
  tellOfSavedFile(href, name, true)
  return null
}

/** A file that was deleted or changed since it was chosen cannot be read any more. */
const readOriginal = (file: File): Promise<SavedCopy | null> =>
  file
    .slice(0, 1)
    .arrayBuffer()
    .then(
      () => ({ isOriginal: true, content: file }),
      () => null,
    )

async function lookUp(record: SavedFileRecord, id: string, href: string, name: string): Promise<SavedCopy | null> {
  const copy = { isOriginal: 'original' in record, record }
  if ('handle' in record) {
    const file = await record.handle.getFile().catch(() => null)
    const isSame = file?.size === record.size && file.lastModified === record.modified
    return isSame ? { ...copy, content: file } : null
  }
  const content = contentOf(record)
  if (content) return { ...copy, content }
  if ('mac' in record || 'windows' in record) return (await fileHost()?.exists(id)) ? copy : null
  const { checkDeviceDownload, hasSavedNativeFile } = await import('#client/core/native/nativeFileActions.ts')
  const isThere = 'native' in record ? checkDeviceDownload(id) : hasSavedNativeFile(fileCacheKey(href, name))
  return (await isThere) ? copy : null
}

/** Opens a file: the copy that a phone or a desktop's application keeps, if there is one. */
export async function openAttachment(href: string, name: string, type: string) {
  const isInShell = !!fileHost() || hasFileActions()
  const copy = isInShell ? await findSavedFile(href, name).catch(() => null) : null
  return copy?.record && !copy.content ? openSavedFile(href, name, copy.record) : openFile(href, name, type)
}

async function openSavedFile(href: string, name: string, record: SavedFileRecord) {
  if ('legacyNative' in record) return openFile(href, name)
  const id = await savedFileId(href, name)
  if ('native' in record) {
    const { openDeviceDownload } = await import('#client/core/native/nativeFileActions.ts')
    await openDeviceDownload(id)
  } else if (!(await fileHost()?.open(id))) {
    tellOfSavedFile(href, name, true)
    throw new Error('File unavailable')
  }
}

const audioKey = async (href: string, name: string) => `audio:${await savedFileId(href, name)}`

/** What somebody has listened to plays again without a connection. */
export const cacheVoiceNoteAudio = async (href: string, name: string, audio: Blob) =>
  keepContent(await audioKey(href, name), audio)

export const readCachedVoiceNoteAudio = async (href: string, name: string) =>
  contentOf(await readSavedRecord(await audioKey(href, name))) ?? null
