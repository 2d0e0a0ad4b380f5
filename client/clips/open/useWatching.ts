import { type RefObject, useEffect, useEffectEvent } from 'react'
import { noteClipView } from '#client/clips/library/data.ts'
import type { Clip } from '#client/clips/library/useLibrary.ts'
import { readClipProgress, saveClipProgress } from '#client/clips/shared/clipProgress.ts'
import { getAccountId } from '#client/core/session/sessionUser.ts'
import type { Playback } from '#client/files/shared/player/usePlayback.ts'

/** Notes how far somebody watches a clip, goes on there the next time, and counts them once. */
export function useWatching(
  { id, workspace_id, file_url }: Clip,
  playback: RefObject<Playback | null>,
  resumes: boolean,
) {
  const account = getAccountId()
  const workspace = workspace_id ?? ''
  const resume = useEffectEvent((film: HTMLMediaElement) => {
    const known = resumes && readClipProgress(account, workspace).find(entry => entry.id === id)
    if (known) film.currentTime = known.seconds
  })
  useEffect(() => {
    const film = playback.current?.ref.current
    if (!film || !file_url) return
    const controller = new AbortController()
    const { signal } = controller
    const save = () => film.currentTime && saveClipProgress(account, workspace, id, film.currentTime, film.duration)
    film.addEventListener('loadedmetadata', () => resume(film), { once: true, signal })
    film.addEventListener('play', () => void noteClipView({ clip_id: id }).catch(() => {}), { once: true, signal })
    for (const event of ['pause', 'ended']) film.addEventListener(event, save, { signal })
    window.addEventListener('pagehide', save, { signal })
    return () => {
      save()
      controller.abort()
    }
  }, [account, workspace, id, file_url, playback])
}
