import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { deviceStorage, tabStorage, type TextStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'

const PREFIX = 'ririda:composer-draft:v1'
const LIFETIME_MS = 90 * 24 * 3_600_000

interface Entry {
  value: string
  /** When it was last written, in ms. */
  updatedAt: number
}

const prefixOf = (accountId: string) => `${PREFIX}:${encodeURIComponent(accountId)}:`

/** Names what the signed-in person types in one place, such as `draftKey('comment', task.id)`. Nobody else finds it. */
export const draftKey = (kind: string, ...ids: string[]) =>
  prefixOf(getAccountId()) + [kind, ...ids].map(encodeURIComponent).join(':')

/** What somebody has typed and not sent yet, or an empty text. */
export function readDraft(key: string, storage: TextStorage = deviceStorage) {
  const entry = readEntry(key, storage)
  if (typeof entry?.value !== 'string') return ''
  if (!entry.updatedAt || entry.updatedAt > Date.now() - LIFETIME_MS) return entry.value
  storage.remove(key)
  return ''
}

/** All that the person has typed in places of one kind and not sent yet, each with the ids that name its place. */
export function listDrafts(kind: string) {
  const prefix = `${draftKey(kind)}:`
  return deviceStorage.keys().flatMap(key => {
    const text = key.startsWith(prefix) && readDraft(key)
    return text ? { ids: key.slice(prefix.length).split(':').map(decodeURIComponent), text } : []
  })
}

function readEntry(key: string, storage: TextStorage): Partial<Entry> | null {
  try {
    return JSON.parse(storage.get(key) ?? 'null')
  } catch {
    return null
  }
}

/** Keeps a text at each key stroke: a reload, a crash or the end of the session then loses nothing. */
export function writeDraft(key: string, value: string, storage: TextStorage = deviceStorage) {
  if (value) storage.set(key, JSON.stringify({ value, updatedAt: Date.now() } satisfies Entry))
  else storage.remove(key)
}

export const removeDraft = (key: string, storage: TextStorage = deviceStorage) => storage.remove(key)

// Whoever signs out leaves nothing behind that the next person at this device could read.
registerAccountCleanup(({ accountId, byChoice }) => {
  if (!byChoice) return
  for (const storage of [deviceStorage, tabStorage])
    for (const key of storage.keys()) if (key.startsWith(prefixOf(accountId))) storage.remove(key)
})
