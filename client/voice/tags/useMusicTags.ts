import { type RefObject, useEffect, useState } from 'react'
import { fetchFileResponse } from '#client/core/files/fetchFileResponse.ts'
import { isFetchableFileUrl } from '#client/core/files/fileAddresses.ts'
import { readCappedBody } from '#client/files/shared/readCappedBody.ts'
import { useNearness } from '#client/files/shared/useNearness.ts'
import type { MusicTags } from '#client/voice/tags/chatMusicTags.worker.ts'

/** Tags stand at the beginning of a file, with the picture among them. */
const MOST_BYTES = 384 * 1024
const PATIENCE_MS = 2500

/** A long tag would keep the page from answering, so it is read beside it. */
function readTags(beginning: ArrayBuffer, signal: AbortSignal) {
  const worker = new Worker(new URL('./chatMusicTags.worker.ts', import.meta.url), { type: 'module' })
  return new Promise<MusicTags | undefined>(resolve => {
    const giveUp = () => resolve(undefined)
    worker.addEventListener('message', ({ data }: MessageEvent<MusicTags | undefined>) => resolve(data))
    worker.addEventListener('error', giveUp)
    for (const each of [signal, AbortSignal.timeout(PATIENCE_MS)]) each.addEventListener('abort', giveUp)
    worker.postMessage(beginning, [beginning])
  }).finally(() => worker.terminate())
}

/** What a piece of music says of itself, once it is in sight. Where that fails its name has to do. */
export function useMusicTags(place: RefObject<Element | null>, address: string, isWanted: boolean) {
  const isNear = useNearness(place)
  const [tags, setTags] = useState<{ address: string; title: string; artist: string; artwork?: string }>()

  useEffect(() => {
    if (!isWanted || !isNear || !isFetchableFileUrl(address)) return
    const controller = new AbortController()
    const { signal } = controller
    let artwork: string | undefined
    async function read() {
      const response = await fetchFileResponse(address, { signal, headers: { range: `bytes=0-${MOST_BYTES - 1}` } })
      const { buffer } = await readCappedBody(response, signal, MOST_BYTES)
      const found = await readTags(buffer, signal)
      if (!found || signal.aborted) return
      artwork = found.picture && URL.createObjectURL(found.picture)
      setTags({ address, title: found.title, artist: found.artist, artwork })
    }
    read().catch(() => {})
    return () => {
      controller.abort()
      if (artwork) URL.revokeObjectURL(artwork)
    }
  }, [address, isNear, isWanted])
  return tags?.address === address ? tags : undefined
}
