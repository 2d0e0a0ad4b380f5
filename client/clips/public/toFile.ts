import type { ClipShareItem } from '#client/core/data/publicReads.ts'

/** A shared clip as the player takes it. */
export const toFile = ({ id, name, playback_url, download_url, mime_type, duration_ms }: ClipShareItem) => ({
  id,
  file_url: playback_url,
  media_url: playback_url,
  proxy_url: playback_url,
  download_url: download_url ?? playback_url,
  file_name: name || 'Ririda clip.webm',
  file_type: mime_type || 'video/webm',
  duration_ms: Math.max(0, Number(duration_ms) || 0),
})
