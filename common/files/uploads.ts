/** What a file can be for. */
export const uploadPurposes = [
  'task_attachment',
  'task_activity_attachment',
  'custom_field_file',
  'chat_attachment',
  'chat_thread_attachment',
  'doc_attachment',
  'interaction_attachment',
  'room_file',
  'clip',
  'clip_poster',
  'call_recording',
  'avatar',
  'workspace-logo',
  'workspace_import',
  'website',
] as const
export type UploadPurpose = (typeof uploadPurposes)[number]

/** What `POST /uploads` answers, for the record that is to name the file. */
export interface UploadAnswer {
  file_url: string
  media_url: string
  download_url: string
  file_name: string
  file_type: string
  size: number
  sha256: string
  storage_provider: string
  storage_key: string
  delete_token: string
}

/** What `DELETE /uploads/platform/<key>` answers. */
export interface DeletedFile {
  deleted: boolean
  /** Others still need the file, or the caller has no right to it: it goes by itself once nobody names it. */
  skipped: boolean
}

export interface UploadConfig {
  provider: string
  label: string
  external: boolean
  clips_folder_enabled: boolean
  link_sharing_enabled: boolean
  max_file_size_mb: number
  recording_max_file_size_mb: number
}

/** For so long an address with a `grant` opens a file. */
export const MEDIA_TICKET_MS = 5 * 60_000
