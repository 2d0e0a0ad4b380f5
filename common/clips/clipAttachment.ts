import type { RecordOf } from '#common/core/records.ts'

type Clip = RecordOf<'ScreenClip'>

/** A clip as a file of a message, a comment or a task. None while its film is still on its way. */
export function clipAttachment(clip: Clip) {
  const { id, name, file_url, file_type, size, duration_ms, folder_id, poster_url } = clip
  if (!file_url) return null
  return {
    id: `clip-${id}`,
    file_url,
    download_url: file_url,
    file_name: clip.file_name || name || 'Clip recording.webm',
    file_type: file_type || 'video/webm',
    size: size ?? 0,
    duration_ms,
    duration_seconds: duration_ms / 1000,
    source: 'screen_clip',
    source_clip_id: id,
    clip_id: id,
    clip_folder_id: folder_id ?? null,
    poster_url: poster_url ?? '',
  }
}
