import { openStore } from '#client/core/device/openStore.ts'
import { getAttachmentStore, UNFINISHED_FILES_DATABASE } from '#client/core/files/attachmentStore.ts'
import { continueUpload, uploadIdOf } from '#client/core/files/sendInParts.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { HAS_UNFINISHED_FILES } from '#client/files/keepOverReload.ts'
import { uploadFiles, type UploadTarget } from '#client/files/shared/uploadFiles.tsx'

interface Unfinished {
  id: string
  /** What its list calls it. */
  entry?: string
  account: string
  /** In which somebody finds it again. */
  editor: string
  file: File
  mediaDisposition?: UploadTarget['mediaDisposition']
  /** Where it was on its way to. */
  target?: Pick<UploadTarget, 'purpose' | 'workspaceId' | 'taskId'>
  startedAt: number
}

const files = openStore<Unfinished>(UNFINISHED_FILES_DATABASE)
/** After that the server has nothing of it any more. */
const LIFETIME_MS = 3 * 86_400_000

/** Held by the tab that sends it. Over plain HTTP browsers have no locks, and a file ends with its page. */
const locks = navigator.locks as LockManager | undefined
const lockOf = (id: string) => `ririda-upload:${id}`

async function forget(id: string) {
  await files.remove(id)
  if (!(await files.list()).length) deviceStorage.remove(HAS_UNFINISHED_FILES)
}

/** Keeps a file on the device until it is `sent` or given up: after a reload it goes on. */
export async function keepUntilSent(
  unfinished: Pick<Unfinished, 'entry' | 'file' | 'mediaDisposition' | 'target'>,
  /** It can change while this begins. */
  getEditor: () => string,
  sent: Promise<void>,
) {
  if (!locks) return
  const id = uploadIdOf(unfinished.file)
  void locks.request(lockOf(id), () => sent)
  // The browser copies it. Drafts and all else that lies here need their room more.
  const { quota = 0, usage = 0 } = await navigator.storage.estimate()
  if (unfinished.file.size > (quota - usage) / 4) return
  await files.put(id, { ...unfinished, id, editor: getEditor(), account: getAccountId(), startedAt: Date.now() })
  deviceStorage.set(HAS_UNFINISHED_FILES, 'true')
  await sent
  await forget(id)
}

/** After a reload somebody finds it in another editor than the one for which it was kept. */
export const findAgainIn = (editor: string, file: File) =>
  files.update(uploadIdOf(file), unfinished => ({ ...unfinished, editor }))

/** The editors whose names begin so, and in which an earlier page has left files. */
export async function listUnfinishedEditors(prefix: string) {
  const own = (await files.list()).filter(
    ({ account, editor }) => account === getAccountId() && editor.startsWith(prefix),
  )
  return [...new Set(own.map(({ editor }) => editor))]
}

/** So long it takes until a page that has ended lets go of its files. */
const LET_GO_MS = 5000

/**
 * Goes on with what an earlier page has left in this editor, unless another tab is at it, and answers as soon as all of it is in
 * the list. Without a `target` it is known that nobody is, and they go where they were on their way to.
 */
export async function goOnWithFiles(editor: string, target?: UploadTarget) {
  const known = locks ? await files.list() : []
  await Promise.all(known.map(unfinished => goOnWith(unfinished, editor, target)))
}

async function goOnWith(unfinished: Unfinished, editor: string, given?: UploadTarget) {
  const { id, entry, account, editor: place, file, mediaDisposition, startedAt } = unfinished
  const target = given ?? unfinished.target
  const isOver = startedAt < Date.now() - LIFETIME_MS
  if (!isOver && (place !== editor || account !== getAccountId() || !target)) return
  await new Promise<void>(resolve => {
    const patience = given ? { ifAvailable: true } : { signal: AbortSignal.timeout(LET_GO_MS) }
    const going = locks!.request(lockOf(id), patience, async lock => {
      if (!lock || !(await files.get(id))) return resolve()
      // Its page may have ended just when it had arrived.
      const isThere = getAttachmentStore(editor)
        .getSnapshot()
        .some(other => other.id === entry)
      if (isOver || isThere) return forget(id).finally(resolve)
      continueUpload(file, id)
      const sending = uploadFiles(editor, [file], { ...target!, mediaDisposition })
      resolve()
      if (await sending) await forget(id)
    })
    going.catch(() => resolve())
  })
}
