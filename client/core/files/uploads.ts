import type { WithTwins } from '#client/core/files/attachments.ts'
import { uploadEpoch } from '#client/core/files/attachmentStore.ts'
import { fileError } from '#client/core/files/errors.ts'
import { sendInParts } from '#client/core/files/sendInParts.ts'
import type { UploadProgressEvent } from '#client/core/files/uploadEntries.ts'
import { waitForUploadSlot } from '#client/core/files/waitForUploadSlot.ts'
import { httpClient, request } from '#client/core/http/httpClient.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { acquireAppShellHold } from '#client/core/navigation/appShellHolds.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import {
  type DeletedFile,
  PART_BYTES,
  UPLOAD_GRANT,
  type UploadAnswer,
  type UploadConfig,
  type UploadPurpose,
} from '#common/files/uploads.ts'

/** Callers name these in snake case or in camel case. */
type Belonging = WithTwins<{
  task_id?: string | null
  workspace_id?: string | null
  interaction_id?: string | null
  thread_id?: string | null
  call_id?: string | null
  recording_id?: string | null
  segment_index?: string | number | null
  /** `original` for what the person sends as a file, `compressed` for pictures and films to look at. */
  media_disposition?: 'original' | 'compressed'
}>

export interface UploadRequest extends Belonging {
  file?: Blob | null
  purpose: UploadPurpose
  /** Of somebody who is not signed in. */
  grant?: string
  onUploadProgress?: (event: UploadProgressEvent) => void
  timeoutMs?: number
  signal?: AbortSignal
}

type Addresses = Record<'file_url' | 'media_url' | 'proxy_url' | 'download_url' | 'external_url', string>
/** What the server stored, with whole addresses. Without a file it has none. */
export type UploadedFile = Partial<UploadAnswer & WithTwins<Addresses>> & { file_url: string }

/** The slowest line that still counts as sending: 16 kB a second. */
const BYTES_PER_MS = 16

function formOf(upload: UploadRequest, file: Blob) {
  const form = new FormData()
  for (const [name, value] of [
    ['purpose', upload.purpose],
    ['task_id', upload.task_id ?? upload.taskId],
    ['workspace_id', upload.workspace_id ?? upload.workspaceId],
    ['interaction_id', upload.interaction_id ?? upload.interactionId],
    ['thread_id', upload.thread_id ?? upload.threadId],
    ['call_id', upload.call_id ?? upload.callId],
    ['recording_id', upload.recording_id ?? upload.recordingId],
    ['segment_index', upload.segment_index ?? upload.segmentIndex],
    ['media_disposition', upload.media_disposition ?? upload.mediaDisposition],
  ] as const)
    if (value !== undefined && value !== null && value !== '') form.append(name, String(value))
  form.append('file', file) // the last, since the server reads what it is for while it arrives
  return form
}

/** Sends one file, and waits while the server is being updated. The record that is to hold it names its `file_url`. */
export async function uploadFile(upload: UploadRequest): Promise<UploadedFile> {
  const { file, signal, onUploadProgress, timeoutMs, grant } = upload
  if (!file) return { file_url: '' }
  const epoch = uploadEpoch()
  const requestWorkspaceId = upload.workspace_id ?? upload.workspaceId ?? getActiveWorkspaceId()
  const headers = grant ? { [UPLOAD_GRANT]: grant } : undefined
  const onProgress = ({ loaded, total, lengthComputable, uploadPreparing }: UploadProgressEvent) =>
    onUploadProgress?.({ loaded, total, lengthComputable, uploadPreparing, uploadWaiting: false })

  async function send(): Promise<Partial<UploadAnswer & Addresses>> {
    if (uploadEpoch() !== epoch) throw new DOMException('Upload session changed.', 'AbortError')
    if (file!.size > PART_BYTES) {
      const { purpose } = upload
      const name = file instanceof File ? file.name : purpose
      const how = { requestWorkspaceId, signal, headers, onProgress }
      return sendInParts(file!, { purpose, name, type: file!.type }, how)
    }
    const timeout = timeoutMs ?? 120_000 + file!.size / BYTES_PER_MS
    const options = { requestWorkspaceId, signal, headers, timeout, onUploadProgress: onProgress }
    return (await httpClient.post('/uploads', formOf(upload, file!), options)).data
  }
  const onWaiting = (uploadWaiting: boolean) =>
    onUploadProgress?.({ loaded: 0, total: file.size, lengthComputable: true, uploadWaiting })
  const release = acquireAppShellHold() // a page that loads anew for an update would end the upload
  return withWholeAddresses(await waitForUploadSlot(send, { signal, onWaiting }).finally(release))
}

function withWholeAddresses(answer: Partial<UploadAnswer & Addresses>): UploadedFile {
  const media = resolveApiUrl(answer.media_url || answer.proxy_url)
  const proxy = resolveApiUrl(answer.proxy_url || answer.media_url)
  const file = media || resolveApiUrl(answer.file_url)
  if (!file || file.includes('[object Object]')) throw fileError('UPLOAD_NOT_CONFIRMED')
  const download = resolveApiUrl(answer.download_url) || media
  const external = resolveApiUrl(answer.external_url)
  return {
    ...answer,
    file_url: file,
    fileUrl: file,
    media_url: media,
    mediaUrl: media,
    proxy_url: proxy,
    proxyUrl: proxy,
    download_url: download,
    downloadUrl: download,
    external_url: external,
    externalUrl: external,
  }
}

export interface StoredFileName {
  storageProvider: string
  storageKey: string
  deleteToken: string
}

export const integrations = {
  Core: {
    UploadFile: uploadFile,
    /** Makes a picture that browsers show of one that they do not, as phones take them. */
    async PrepareImage({ file }: { file: File }) {
      const form = new FormData()
      form.append('file', file)
      const { data } = await httpClient.post<Blob>('/uploads/prepare-image', form, { responseType: 'blob' })
      return new File([data], file.name.replace(/\.hei[cf]$/i, '.jpg'), { type: data.type })
    },
    /** Takes back a file that no record names. `skipped` says that it stays. */
    DeleteFile: ({ storageProvider, storageKey, deleteToken }: StoredFileName) =>
      request<DeletedFile>(
        'DELETE',
        `/uploads/${encodeURIComponent(storageProvider)}/${encodeURIComponent(storageKey)}`,
        undefined,
        undefined,
        { params: { delete_token: deleteToken } },
      ),
    /** Where the workspace keeps its files, and how large they may be. */
    GetUploadConfig: () => request<UploadConfig>('GET', '/uploads/config'),
  },
}
