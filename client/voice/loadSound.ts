import { fetchFileBlob } from '#client/core/files/downloads.ts'
import type { Sound } from '#client/voice/shared/soundPlayer.ts'

/** The whole sound, so that it plays on when the connection is lost, and people can go back and forth in it. */
export async function loadSound({ address }: Sound, signal: AbortSignal, onProgress: (share: number) => void) {
  return fetchFileBlob(address, {
    signal,
    onProgress: (received, total) => onProgress(total ? received / total : 0),
  })
}
