import { openStore } from '#client/core/device/openStore.ts'
import { getAttachmentStore, UNFINISHED_FILES_DATABASE } from '#client/core/files/attachmentStore.ts'
import { continueUpload, uploadIdOf } from '#client/core/files/sendInParts.ts'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import { HAS_UNFINISHED_FILES } from '#client/files/keepOverReload.ts'
import { uploadFiles, type UploadTarget } from '#client/files/shared/uploadFiles.tsx'
import { PART_BYTES } from '#common/files/uploads.ts'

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
/** After that the server has nothing of a large one any more. Small ones are sent whole. */
const lifetimeOf = ({ size }: File) => (size > PART_BYTES ? 3 : 30) * 86_400_000

/** Held by the tab that sends it. Over plain HTTP browsers have no locks, and a file ends with its page. */
const locks = navigator.locks as LockManager | undefined
const lockOf = (id: string) => `ririda-upload:${id}`

async function forget(id: string) {
  await files.remove(id)
  if (!(await files.list()).length) deviceStorage.remove(HAS_UNFINISHED_FILES)
}

/** No two begin at once: they go on in their order. */
let latest = 0

/** Keeps a file on the device until it is `sent` or given up: after a reload it goes on. */
export async function keepUntilSent(
  unfinished: Pick<Unfinished, 'entry' | 'file' | 'mediaDisposition' | 'target'>,
  /** It can change while this begins. */
  getEditor: () => string,
  sent: Promise<void>,
) {
  if (!locks) return
  const now = (latest = Math.max(Date.now(), latest + 1))
  const id = uploadIdOf(unfinished.file)
  void locks.request(lockOf(id), () => sent)
  // The browser copies it. Drafts and all else that lies here need their room more.
  const { quota = 0, usage = 0 } = await navigator.storage.estimate()
  if (unfinished.file.size > (quota - usage) / 4) return
  const { startedAt = now } = (await files.get(id)) ?? {}
  await files.put(id, { ...unfinished, id, editor: getEditor(), account: getAccountId(), startedAt })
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
export async function goOnWithFiles(editor: string, given?: UploadTarget) {
  const known = locks ? (await files.list()).toSorted((one, other) => one.startedAt - other.startedAt) : []
  const taken = (await Promise.all(known.map(each => takeOver(each, editor, given)))).flatMap(each => each ?? [])
  const target = given ?? taken[0]?.target
  if (!target || !taken.length) return
  const { mediaDisposition } = taken.find(each => each.mediaDisposition) ?? {}
  const left = taken.map(({ file }) => file)
  const ids = taken.map(({ entry }) => entry)
  void uploadFiles(editor, left, { ...target, mediaDisposition, isKept: true, ids }).then(async areSent => {
    if (areSent) for (const { id } of taken) await forget(id)
    for (const { letGo } of taken) letGo()
  })
}

/** Nothing, if the file belongs elsewhere, another tab is at it, or it need not be sent any more. */
async function takeOver(unfinished: Unfinished, editor: string, given?: UploadTarget) {
  const { id, entry, account, editor: place, file, target, startedAt } = unfinished
  const isOver = startedAt < Date.now() - lifetimeOf(file)
  if (!isOver && (place !== editor || account !== getAccountId() || !(given ?? target))) return
  return new Promise<(Unfinished & { letGo: () => void }) | undefined>(resolve => {
    const patience = given ? { ifAvailable: true } : { signal: AbortSignal.timeout(LET_GO_MS) }
    const holding = locks!.request(lockOf(id), patience, async lock => {
      if (!lock || !(await files.get(id))) return resolve(undefined)
      // Its page may have ended just when it had arrived.
      const isThere = getAttachmentStore(editor)
        .getSnapshot()
        .some(other => other.id === entry)
      if (isOver || isThere) return forget(id).finally(() => resolve(undefined))
      continueUpload(file, id)
      await new Promise<void>(letGo => resolve({ ...unfinished, letGo }))
    })
    holding.catch(() => resolve(undefined))
  })
}
