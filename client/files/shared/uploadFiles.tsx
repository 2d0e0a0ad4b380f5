import { type AttachmentStore, getAttachmentStore, runUploadQueue } from '#client/core/files/attachmentStore.ts'
import {
  applyAttachmentUploadProgress,
  completeAttachmentUpload,
  createPendingAttachment,
  isAttachmentUploading,
  type UploadEntry,
} from '#client/core/files/uploadEntries.ts'
import { refusalCode, refusalStatus } from '#client/core/http/requestErrors.ts'
import { whileConnected } from '#client/core/http/whileConnected.ts'
import { connection } from '#client/core/live/connection.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { editorOf, keepOverReload } from '#client/files/keepOverReload.ts'
import { textIn } from '#client/files/shared/copy.ts'
import { deleteStoredAttachment, type StoredFile, toStoredFile } from '#client/files/shared/storedFiles.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { mostMegabytesFor, PART_BYTES, type UploadConfig, type UploadPurpose } from '#common/files/uploads.ts'

export interface UploadTarget {
  purpose: UploadPurpose
  workspaceId?: string | null
  taskId?: string
  /** Gets what lets somebody send files who is not signed in. */
  getGrant?: () => Promise<string>
  /** So many fit into the list, with those that have left it for their record. */
  most?: number
  /** So many has their record already. */
  taken?: number
  /** Pictures are made small enough to be looked at, or sent as files: as they are. Without this neither is done. */
  mediaDisposition?: UploadEntry['media_disposition']
  /** The device keeps all of them until they have arrived: they come from where nobody finds them again. */
  isKept?: boolean
  /** By which an earlier page may have given the files to their record already. */
  ids?: readonly (string | undefined)[]
  /** Gives the file to the record that is to hold it; then it leaves the list. Without this it waits there to be sent. */
  onUploaded?: (file: StoredFile) => Promise<unknown>
}

/**
 * Uploads files into the list of an editor. It goes on while the editor is closed, and says by itself what has failed: then the
 * answer is false. What did not arrive stays in the list, where it can be sent once more.
 */
export async function uploadFiles(editor: string, files: readonly File[], target: UploadTarget) {
  const store = getAttachmentStore(editor)
  keepOverReload(editor)
  const uploads = files.map((file, at): Upload => {
    const id = target.ids?.[at]
    const entry = createPendingAttachment(file, {
      ...(id && { id }),
      ...(file.type.startsWith('image/') && pictureFacts(file, target)),
    })
    return { file, entry, target, key: editor, controller: new AbortController() }
  })
  for (const upload of uploads) {
    running.set(upload.entry.id, upload)
    store.controllers.set(upload.entry.id, upload.controller)
  }
  store.setAttachments(entries => [...entries, ...uploads.map(({ entry }) => entry)])
  for (const upload of uploads) measurePicture(upload)
  if (target.isKept) for (const upload of uploads) keepCopy(upload)
  keepWhatWaits()
  const outcomes = await runUploadQueue(uploads, sendOne)
  return !outcomes.includes(false)
}

const pictureFacts = (file: File, { mediaDisposition }: UploadTarget): Partial<UploadEntry> => ({
  local_preview_url: URL.createObjectURL(file),
  ...(mediaDisposition && { file, media_disposition: mediaDisposition }),
  ...(mediaDisposition === 'original' && { send_as_file: true }),
})

interface Upload {
  file: File
  entry: UploadEntry
  target: UploadTarget
  controller: AbortController
  /** The list in which it stands now. */
  key: string
  measured?: { width: number; height: number }
  /** It is stored, and its record may have it too: only the answer of that has not come. */
  arrived?: UploadEntry
  /** Ends its copy on the device, if it has one. */
  forgetCopy?: () => void
}

const running = new Map<string, Upload>()
// What is only half there goes with the page.
window.addEventListener('beforeunload', event => running.size && event.preventDefault())

/** A picture that a phone takes may be nowhere else, and while it waits for the connection, the browser may end its page without a word. */
function keepWhatWaits() {
  if (!connection.getSnapshot()) for (const upload of running.values()) keepCopy(upload)
}
connection.subscribe(keepWhatWaits)

/** Whoever sees the picture later has its room free before it is there. */
function measurePicture(upload: Upload) {
  const { id, local_preview_url } = upload.entry
  if (!local_preview_url) return
  const picture = new Image()
  picture.addEventListener('load', () => {
    upload.measured = { width: picture.naturalWidth, height: picture.naturalHeight }
    getAttachmentStore(upload.key).setAttachments(entries =>
      entries.map(entry => (entry.id === id ? { ...entry, ...upload.measured } : entry)),
    )
  })
  picture.src = local_preview_url
}

/**
 * Puts all files of one list into another one, where they go on uploading. After a reload they are found in the `editor`. Without
 * one the device keeps them for whoever calls `restoreUploads`, also if the page ends without a word.
 */
export function moveUploads(from: string, to: string, editor?: string) {
  const [source, target] = [getAttachmentStore(from), getAttachmentStore(to)]
  const entries = source.getSnapshot()
  for (const { id } of entries) {
    const upload = running.get(id)
    if (!upload) continue
    upload.key = to
    source.controllers.delete(id)
    target.controllers.set(id, upload.controller)
  }
  target.setAttachments(now => [...entries, ...now])
  source.setAttachments([])
  if (editor) keepOverReload(to, editor)
  for (const { id } of entries) {
    const upload = running.get(id)
    if (upload?.forgetCopy) void moveCopy(upload)
    else if (upload && !editor) keepCopy(upload)
  }
}

/** What sends files loads with the first one. */
const loadUploads = () => import('#client/core/files/uploads.ts')

type Change = (next: (entries: readonly UploadEntry[]) => readonly UploadEntry[]) => void

async function transfer(upload: Upload, change: Change) {
  const { file, entry, controller, target } = upload
  const { signal } = controller
  const { purpose, workspaceId, taskId, getGrant } = target
  const { media_disposition } = entry
  const content = media_disposition === 'compressed' ? await reduce(file) : file
  await checkSize(content, purpose)
  const { uploadFile } = await whileConnected(loadUploads, signal)
  const grant = getGrant && (await whileConnected(getGrant, signal))
  const send = () =>
    uploadFile({
      file: content,
      purpose,
      grant,
      media_disposition,
      signal,
      workspace_id: workspaceId,
      task_id: taskId,
      onUploadProgress: event =>
        signal.aborted || change(entries => applyAttachmentUploadProgress(entries, entry.id, event)),
    })
  const isLarge = content.size > PART_BYTES // then it goes on by itself after a lost connection, and from where it was
  if (isLarge && content === file) keepCopy(upload)
  const answer = await (isLarge ? send() : whileConnected(send, signal))
  const ready = { ...completeAttachmentUpload(entry, answer, content), ...upload.measured }
  if (content === file) void rememberOriginal(toStoredFile(ready), file)
  return ready
}

async function sendOne(upload: Upload): Promise<boolean> {
  const { file, entry, controller, target } = upload
  const { signal } = controller
  const { onUploaded } = target
  const change: Change = next => getAttachmentStore(upload.key).setAttachments(next)
  try {
    signal.throwIfAborted()
    const ready = (upload.arrived ??= await transfer(upload, change))
    if (signal.aborted) void deleteStoredAttachment(ready).catch(() => {}) // else it goes at night
    else if (onUploaded) {
      await onUploaded(toStoredFile(ready))
      getAttachmentStore(upload.key).takenIds.add(entry.id)
      forgetEntry(upload.key, entry.id)
    } else change(entries => entries.map(other => (other.id === entry.id ? ready : other)))
  } catch (error) {
    if (refusalStatus(error)) upload.arrived = undefined // the record does not take this one
    if (!signal.aborted && !isTooLarge(error)) {
      waitForPerson(upload, error)
      return false
    }
    forgetEntry(upload.key, entry.id)
    if (!signal.aborted) tellOfFailure(error, file)
    finish(upload)
    return signal.aborted // it was the person who did not want it
  }
  finish(upload)
  return true
}

/** What takes long, waits, or belongs to what was sent already, goes on after a reload. Of visitors nothing stays on a device. */
function keepCopy(upload: Upload) {
  const { file, entry, target, controller } = upload
  if (upload.forgetCopy || target.getGrant || controller.signal.aborted) return
  const { purpose, workspaceId, taskId } = target
  const kept = {
    entry: entry.id,
    file,
    mediaDisposition: entry.media_disposition,
    target: { purpose, workspaceId, taskId },
  }
  const sent = new Promise<void>(resolve => (upload.forgetCopy = resolve))
  import('#client/files/unfinishedFiles.ts')
    .then(({ keepUntilSent }) => keepUntilSent(kept, () => editorOf(upload.key), sent))
    .catch(() => {}) // the device has no room
}

const moveCopy = ({ key, file }: Upload) =>
  import('#client/files/unfinishedFiles.ts').then(({ findAgainIn }) => findAgainIn(editorOf(key), file)).catch(() => {})

function finish({ key, entry, forgetCopy }: Upload) {
  forgetCopy?.()
  running.delete(entry.id)
  const store = getAttachmentStore(key)
  store.controllers.delete(entry.id)
  store.releaseIfIdle()
}

/** Leaves the file in its list, until somebody sends it once more or takes it away. */
function waitForPerson(upload: Upload, error: unknown) {
  const { id } = upload.entry
  const { signal } = upload.controller
  const mark = (upload_again?: () => void) =>
    getAttachmentStore(upload.key).setAttachments(entries =>
      entries.map(entry => (entry.id === id ? { ...entry, upload_again } : entry)),
    )
  function leave() {
    notice.dismiss()
    finish(upload)
  }
  signal.addEventListener('abort', leave, { once: true })
  let isWaiting = true
  function again() {
    if (!isWaiting || signal.aborted) return
    isWaiting = false
    signal.removeEventListener('abort', leave)
    notice.dismiss()
    mark()
    void sendOne(upload)
  }
  mark(again)
  const notice = tellOfFailure(error, upload.file, again)
}

const isTooLarge = (error: unknown) =>
  [(error as { code?: string }).code, refusalCode(error)].includes('FILE_TOO_LARGE')

/** Whoever has sent a file has it already. */
const rememberOriginal = ({ file_url, file_name }: StoredFile, file: File) =>
  import('#client/files/shared/saved/savedFiles.ts')
    .then(({ rememberOriginalFile }) => rememberOriginalFile(file_url, file_name, file))
    .catch(() => {})

/** Nobody waits for a file of which the server says at the end that it is too large. */
export async function checkSize({ size }: Pick<File, 'size'>, purpose: UploadPurpose) {
  if (size < ALWAYS_FITS) return
  const most = await readMostBytes(purpose)
  if (size > most)
    throw Object.assign(new Error(`A file can have up to ${most / 2 ** 20} MB.`), { code: 'FILE_TOO_LARGE' })
}

/** How large such a file may be. Where nobody knows, the server decides. */
export async function readMostBytes(purpose: UploadPurpose) {
  config ??= loadUploads().then(({ integrations }) => integrations.Core.GetUploadConfig())
  const limits = await config.catch(() => (config = undefined))
  return (limits ? mostMegabytesFor(purpose, limits) : Infinity) * 2 ** 20
}
const ALWAYS_FITS = 2 ** 20
let config: Promise<UploadConfig> | undefined

const reduce = (file: File) =>
  import('#client/files/reducePicture.ts').then(({ reducePicture }) => reducePicture(file)).catch(() => file)

function tellOfFailure(error: unknown, file: File, again?: () => void) {
  const t = textIn(getUiLanguage())
  return toast({
    variant: 'destructive',
    title: t('“{0}” could not be uploaded', file.name),
    description: localizeUiError(error),
    action: again && <ToastAction onClick={again}>{t('Try again')}</ToastAction>,
  })
}

function forgetEntry(key: string, id: string) {
  const store = getAttachmentStore(key)
  const preview = store.getSnapshot().find(entry => entry.id === id)?.local_preview_url
  store.setAttachments(entries => entries.filter(entry => entry.id !== id))
  if (preview) URL.revokeObjectURL(preview)
}

/** Takes a file out of the list, whether it is still on its way or waits there. */
export function removeUpload(key: string, id: string) {
  const store = getAttachmentStore(key)
  const entry = store.getSnapshot().find(entry => entry.id === id)
  store.cancelledIds.add(id)
  store.controllers.get(id)?.abort()
  running.get(id)?.forgetCopy?.() // its turn to be sent, and to end, may come only with the connection
  forgetEntry(key, id)
  if (entry?.upload_status === 'ready') void deleteStoredAttachment(entry).catch(() => {})
}

const MOST_PICTURES = 50
const pictures = new Map<string, string>()

/** The picture of a file that was sent from here, by its id: what shows it need not wait for the server. */
export const localPictureOf = (id = '') => pictures.get(id)

function keepLocalPicture(id: string, address: string) {
  pictures.set(id, address)
  const [oldest] = pictures
  if (pictures.size <= MOST_PICTURES || !oldest) return
  pictures.delete(oldest[0])
  URL.revokeObjectURL(oldest[1])
}
registerAccountCleanup(() => {
  for (const address of pictures.values()) URL.revokeObjectURL(address)
  pictures.clear()
})

/**
 * Gives the files to what is being sent, once they have all arrived. If that fails, or one of them does not arrive, the
 * others are back in the list.
 */
export async function sendUploads<Sent>(key: string, send: (files: StoredFile[]) => Sent | Promise<Sent>) {
  const store = getAttachmentStore(key)
  await waitForUploads(store)
  const entries = store.getSnapshot()
  store.setAttachments([])
  try {
    const sent = await send(entries.map(toStoredFile))
    for (const { id, local_preview_url } of entries) if (local_preview_url) keepLocalPicture(id, local_preview_url)
    return sent
  } catch (error) {
    store.setAttachments(since => [...entries, ...since])
    throw error
  }
}

/** Ends once the record that is to hold them has all files of an editor. */
export async function waitForRecord(key: string) {
  const store = getAttachmentStore(key)
  await waitForUploads(store)
  if (store.getSnapshot().length) throw new Error(notUploaded)
}

const notUploaded = 'A file could not be uploaded, so nothing was sent.'

function waitForUploads(store: AttachmentStore) {
  const wanted = store.getSnapshot().map(({ id }) => id)
  return new Promise<void>((resolve, reject) => {
    function look() {
      const entries = store.getSnapshot()
      const isThere = (id: string) => entries.some(entry => entry.id === id)
      const isDone = (id: string) => store.cancelledIds.has(id) || store.takenIds.has(id)
      const isMissing = wanted.some(id => !isThere(id) && !isDone(id))
      if (!isMissing && entries.some(isAttachmentUploading)) return
      stop()
      if (isMissing) reject(new Error(notUploaded))
      else resolve()
    }
    const stop = store.subscribe(look)
    look()
  })
}
