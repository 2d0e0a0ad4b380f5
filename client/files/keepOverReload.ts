import { getAttachmentStore } from '#client/core/files/attachmentStore.ts'
import { isAttachmentUploading } from '#client/core/files/uploadEntries.ts'
import { tabStorage } from '#client/core/session/deviceStorage.ts'
import { type StoredFile, toStoredFile } from '#client/files/shared/storedFiles.ts'

const KEY = 'ririda:files-to-send'
/** Set as long as files that this device keeps are on their way: see unfinishedFiles.ts. */
export const HAS_UNFINISHED_FILES = 'ririda:unfinished-files'

/** Lists that have held files, each with the editor in which somebody finds them again. */
const editors = new Map<string, string>()

/** What has arrived and waits to be sent is there again after a reload, as what was typed beside it. */
export function keepOverReload(list: string, editor = list) {
  editors.set(list, editorOf(editor))
}

/** The editor in which somebody finds the files of this list after a reload. */
export const editorOf = (list: string) => editors.get(list) ?? list

/** What the entry of a file says that the server has. */
export const isReady = {
  upload_status: 'ready',
  uploadStatus: 'ready',
  upload_progress: 100,
  uploadProgress: 100,
} as const

function keep() {
  const kept: Record<string, StoredFile[]> = {}
  for (const [list, editor] of editors) {
    const entries = getAttachmentStore(list).getSnapshot()
    const ready = entries.filter(entry => !isAttachmentUploading(entry)).map(toStoredFile)
    if (ready.length) kept[editor] = [...(kept[editor] ?? []), ...ready]
  }
  if (Object.keys(kept).length) tabStorage.set(KEY, JSON.stringify(kept))
}

function restore() {
  const text = tabStorage.get(KEY) ?? '{}'
  tabStorage.remove(KEY) // or a tab that is opened from here would have them too
  const kept: Record<string, StoredFile[]> = JSON.parse(text)
  for (const [editor, files] of Object.entries(kept)) {
    keepOverReload(editor)
    getAttachmentStore(editor).setAttachments(files.map(file => ({ ...file, ...isReady })))
  }
}

restore()
window.addEventListener('pagehide', keep)
