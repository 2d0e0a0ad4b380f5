import { addToComposer } from '#client/chat/composer/composerText.ts'
import type { KeptMessage, WaitingMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import {
  chatOutboxKey,
  listChatOutbox,
  recordChatOutboxGathering,
  settleChatOutboxEntry,
} from '#client/core/chat/outbox.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { getAttachmentStore, uploadEpoch } from '#client/core/files/attachmentStore.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { restoreUploads } from '#client/files/shared/restoreUploads.ts'
import { type StoredFile, toStoredFile } from '#client/files/shared/storedFiles.ts'
import { moveUploads, sendUploads } from '#client/files/shared/uploadFiles.tsx'
import { toast } from '#client/ui/feedback/toast.ts'

/** Messages whose files this page sends, by the key that they have in the outbox. */
const gathering = new Map<string, { scope: string; send: KeptMessage }>()

/** Over plain HTTP browsers have no locks: nobody could tell whether another tab is at it, and such a message ends with its page. */
const getLocks = () => navigator.locks as LockManager | undefined
const lockOf = (key: string) => `ririda-gathering:${key}`

/**
 * Waits for the files that lie in the editor, and hands them to `record`. Meanwhile the message is on the device: if the page
 * ends, the next one goes on. If a file does not arrive, all are back in the editor.
 */
export async function gatherFiles(scope: string, send: KeptMessage, record: (files: StoredFile[]) => void) {
  const key = chatOutboxKey(scope, send.client_request_id)
  const locks = getLocks()
  let end = () => {}
  const isOver = new Promise<void>(resolve => (end = resolve))
  void locks?.request(lockOf(key), () => isOver)
  if (locks) note(scope, send, scope)
  moveUploads(scope, key, locks && !deviceStorage.isUnstored(key) ? undefined : scope)
  await waitForFiles(scope, send, record).finally(end)
}

/** Keeps which files there are in a list, and what the server has of them. */
function note(scope: string, send: KeptMessage, list: string) {
  const entries = getAttachmentStore(list).getSnapshot()
  const files = entries.filter(entry => !isAttachmentUploading(entry)).map(toStoredFile)
  const names = entries.map(({ file_name = '' }) => file_name)
  recordChatOutboxGathering(scope, { ...send, files } as KeptMessage, names)
}

async function waitForFiles(scope: string, send: KeptMessage, record: (files: StoredFile[]) => void) {
  const key = chatOutboxKey(scope, send.client_request_id)
  const store = getAttachmentStore(key)
  const session = uploadEpoch()
  const tell = () => dispatchAppEvent('ririda:chat-outbox-changed', { key })
  const standing = () => JSON.stringify(store.getSnapshot().map(entry => [entry.id, isAttachmentUploading(entry)]))
  let noted = standing()
  const stop = store.subscribe(() => {
    const now = standing()
    // An empty list is being sent, or was given up.
    if (getLocks() && now !== noted && store.getSnapshot().length) note(scope, send, key)
    noted = now
    tell()
  })
  gathering.set(key, { scope, send })
  tell()
  try {
    await sendUploads(key, files => {
      gathering.delete(key)
      if (uploadEpoch() !== session) return // they have signed out, and leave nothing behind
      settleChatOutboxEntry(key)
      record(files)
    })
  } catch (error) {
    settleChatOutboxEntry(key)
    moveUploads(key, scope, scope)
    throw error
  } finally {
    stop()
    gathering.delete(key)
    tell()
  }
}

const awaited = new Set<string>()

/** Goes on with what other pages have left, as soon as they have ended. What is no longer whole is back in its editor. */
export function goOnGathering(scope: string, recordOf: (send: KeptMessage) => (files: StoredFile[]) => void) {
  for (const { key, isGathering } of listChatOutbox<KeptMessage>(scope))
    if (isGathering && !gathering.has(key) && !awaited.has(key) && getLocks()) {
      awaited.add(key)
      void getLocks()!.request(lockOf(key), async () => {
        awaited.delete(key)
        const left = listChatOutbox<KeptMessage>(scope).find(entry => entry.key === key)
        if (!left?.isGathering) return
        const { files = [], ...send } = { ...left.send, at: left.at } as KeptMessage
        try {
          await restoreUploads(key, files)
          const isWhole = getAttachmentStore(key).getSnapshot().length >= left.fileNames.length
          if (isWhole) return await waitForFiles(scope, send, recordOf(send))
          settleChatOutboxEntry(key)
          moveUploads(key, scope, scope)
          throw new Error('A file could not be uploaded, so nothing was sent.')
        } catch (error) {
          if (send.bodyRich) addToComposer(scope, send.bodyRich)
          toast({ variant: 'destructive', title: localizeUiError(error) })
        }
      })
    }
}

/** They stand last, since they will be the last to arrive. */
export const listGathering = (scope: string) =>
  [...gathering].flatMap(([key, { scope: own, send }]): WaitingMessage | [] => {
    if (own !== scope) return []
    const files = getAttachmentStore(key).getSnapshot() as readonly object[] as StoredFile[]
    return { key, state: 'sending', send: { ...send, files }, at: 0, fileNames: [], attachments: [], temporary: true }
  })
