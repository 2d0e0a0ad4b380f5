import {
  type AttachmentRecord,
  type FileFacts,
  normalizeAttachment,
  readWaveform,
} from '#client/core/files/attachments.ts'
import { getUiLanguage } from '#client/core/text/uiCopy.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { isVoiceNoteAttachment } from '#common/files/fileKinds.ts'

/** How far an upload is. */
export interface UploadProgressEvent {
  loaded: number
  total?: number
  lengthComputable?: boolean
  /** The device still prepares the file. */
  uploadPreparing?: boolean
  /** The server is being updated, and has asked to wait. */
  uploadWaiting?: boolean
}

/** A file in the list of an editor, from the moment when the person has chosen it. */
export interface UploadEntry extends Partial<AttachmentRecord> {
  id: string
  upload_status: 'uploading' | 'ready'
  uploadStatus: 'uploading' | 'ready'
  /** From 0 to 100. */
  upload_progress: number
  uploadProgress: number
  upload_preparing?: boolean
  upload_waiting?: boolean
  /** All has been sent, and the server has not answered yet. */
  upload_finalizing?: boolean
  /** It did not arrive, and waits for the person: this sends it once more. */
  upload_again?: () => void
  /** The chosen file, for as long as the page is open. */
  local_preview_url?: string
  localPreviewUrl?: string
  media_disposition?: 'original' | 'compressed'
  /** The file itself, for as long as the person may choose how it is sent. */
  file?: File
  metadata?: object
  source_clip_id?: string
  poster_url?: string
}

/** What the recorder of voice notes knows of its file. */
interface VoiceNoteFile extends File {
  voiceNoteKind?: string
  voiceNoteDurationMs?: number
  voiceNoteWaveform?: number[]
}

let uploads = 0

export function createPendingAttachment(file: File, overrides: Partial<UploadEntry> = {}): UploadEntry {
  uploads += 1
  const { voiceNoteKind, voiceNoteDurationMs, voiceNoteWaveform = [] } = file as VoiceNoteFile
  const name = file.name || overrides.file_name || overrides.fileName || 'attachment'
  const type = file.type || overrides.file_type || overrides.mimeType || 'application/octet-stream'
  const size = file.size || overrides.size || overrides.sizeBytes || 0
  const isVoiceNote = isVoiceNoteAttachment({ name, media_kind: voiceNoteKind })
  const duration = Math.max(0, voiceNoteDurationMs ?? overrides.duration_ms ?? overrides.durationMs ?? 0)
  return {
    id: `upload-${Date.now()}-${uploads}`,
    file_name: name,
    fileName: name,
    name,
    file_type: type,
    fileType: type,
    mimeType: type,
    type,
    size,
    sizeBytes: size,
    upload_status: 'uploading',
    uploadStatus: 'uploading',
    upload_progress: 0,
    uploadProgress: 0,
    ...(isVoiceNote && {
      attachment_kind: 'voice_note',
      media_kind: 'voice_note',
      duration_ms: duration,
      durationMs: duration,
      voice_waveform: readWaveform(voiceNoteWaveform),
    }),
    ...overrides,
  }
}

export const isAttachmentUploading = (entry: Partial<UploadEntry>) =>
  (entry.upload_status ?? entry.uploadStatus) === 'uploading'

/** Never less than before: what is sent once more after a wait does not look like a loss. */
export function uploadProgressPercent({ loaded, total = 0, lengthComputable }: UploadProgressEvent, previous = 0) {
  if (lengthComputable === false || !(total > 0)) return previous
  return Math.max(previous, Math.min(100, Math.round((loaded / total) * 100)))
}

/** "Uploading 45%", in the person's language. */
export const formatProgressText = (percentage: number, label: string) =>
  `${label} ${formatNumber(percentage / 100, getUiLanguage(), { style: 'percent' })}`

/** Where nothing has changed the list stays the same one, so that no screen draws it again. */
export function applyAttachmentUploadProgress<Entry extends UploadEntry>(
  list: readonly Entry[] | undefined,
  id: string,
  event: UploadProgressEvent,
): readonly Entry[] {
  const { loaded, total = 0, lengthComputable } = event
  const changed = list?.map(entry => {
    if (entry.id !== id) return entry
    const progress = uploadProgressPercent(event, entry.upload_progress ?? entry.uploadProgress)
    const preparing = event.uploadPreparing ?? entry.upload_preparing
    const waiting = event.uploadWaiting ?? entry.upload_waiting
    const finalizing = !waiting && !preparing && lengthComputable !== false && total > 0 && loaded >= total
    const isSame =
      progress === entry.upload_progress &&
      preparing === entry.upload_preparing &&
      waiting === entry.upload_waiting &&
      finalizing === !!entry.upload_finalizing
    if (isSame) return entry
    return {
      ...entry,
      upload_progress: progress,
      uploadProgress: progress,
      upload_preparing: preparing,
      upload_waiting: waiting,
      upload_finalizing: finalizing,
    }
  })
  return changed?.some((entry, at) => entry !== list![at]) ? changed : (list ?? [])
}

/** The entry, now that the server has the file. `extra` is what the caller knows better than the server's answer. */
export function completeAttachmentUpload(
  entry: UploadEntry,
  answer: FileFacts,
  file: File,
  extra: FileFacts = {},
): UploadEntry {
  const { file_url, fileUrl, file_name, fileName, file_type, mimeType, size } = (answer ?? {}) as Partial<UploadEntry>
  const ready = normalizeAttachment(answer, {
    file_url: file_url || fileUrl,
    file_name: file_name || fileName || file.name,
    file_type: file_type || mimeType || file.type,
    size: size || file.size,
    ...extra,
  })
  return {
    ...entry,
    ...ready,
    upload_status: 'ready',
    uploadStatus: 'ready',
    upload_progress: 100,
    uploadProgress: 100,
    upload_waiting: false,
    upload_finalizing: false,
    upload_preparing: false,
  }
}
