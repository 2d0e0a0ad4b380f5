import { fetchFileBlob } from '#client/core/files/downloads.ts'
import { cacheVoiceNoteAudio, findSavedFile, readCachedVoiceNoteAudio } from '#client/files/shared/saved/savedFiles.ts'
import type { Sound } from '#client/voice/soundPlayer.ts'

/** The whole sound, so that it plays on when the connection is lost, and people can go back and forth in it. */
export async function loadSound(sound: Sound, signal: AbortSignal, onProgress: (share: number) => void) {
  const { address, name, isVoiceNote } = sound
  const kept = isVoiceNote
    ? await readCachedVoiceNoteAudio(address, name).catch(() => null)
    : (await findSavedFile(address, name).catch(() => null))?.content
  if (kept) return kept
  const content = await fetchFileBlob(address, {
    signal,
    onProgress: (received, total) => onProgress(total ? received / total : 0),
  })
  if (isVoiceNote) void cacheVoiceNoteAudio(address, name, content).catch(() => {}) // it plays all the same
  return content
}
