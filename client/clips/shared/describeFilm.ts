import { entities } from '#client/core/data/entities.ts'
import { resolveMediaTicketUrl } from '#client/core/files/mediaTickets.ts'
import { uploadFile } from '#client/core/files/uploads.ts'
import { measureDuration } from '#client/files/shared/player/measureDuration.ts'
import type { RecordOf } from '#common/core/records.ts'

const PATIENCE_MS = 8_000
const WIDTH = 640

const happens = (target: EventTarget, event: string, signal: AbortSignal) =>
  new Promise<void>((resolve, reject) => {
    target.addEventListener(event, () => resolve(), { once: true, signal })
    target.addEventListener('error', () => reject(new Error('The film can not be read.')), { once: true, signal })
    signal.addEventListener('abort', () => reject(signal.reason as Error))
  })

async function drawPicture(film: HTMLVideoElement, seconds: number, signal: AbortSignal) {
  const isThere = happens(film, 'seeked', signal)
  film.currentTime = Math.min(1, seconds / 2) // many begin in the dark
  await isThere
  const { videoWidth, videoHeight } = film
  if (!videoWidth) return null
  const canvas = document.createElement('canvas')
  canvas.width = Math.min(WIDTH, videoWidth)
  canvas.height = Math.round((canvas.width * videoHeight) / videoWidth)
  canvas.getContext('2d')?.drawImage(film, 0, 0, canvas.width, canvas.height)
  return new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.8))
}

/** How long an uploaded film is, and a still picture of it for its clip. What the browser can not read has neither. */
export async function describeFilm(address: string, workspaceId: string, patienceMs = PATIENCE_MS) {
  const film = document.createElement('video')
  const signal = AbortSignal.timeout(patienceMs)
  let seconds = 0
  let picture: Blob | null = null
  try {
    const isKnown = happens(film, 'loadedmetadata', signal)
    film.muted = true
    film.playsInline = true
    film.preload = 'auto'
    film.src = await resolveMediaTicketUrl(address, signal, false, workspaceId)
    await isKnown
    seconds = Number.isFinite(film.duration) ? film.duration : await measureDuration(film, signal)
    picture = await drawPicture(film, seconds, signal)
  } catch {
    // It may still play elsewhere.
  }
  film.removeAttribute('src')
  film.load() // else it goes on reading
  return {
    duration_ms: Math.round(seconds * 1000),
    /** Answers whether there is one. */
    addPicture: async ({ id }: Pick<RecordOf<'ScreenClip'>, 'id'>) => {
      if (!picture) return false
      const file = new File([picture], 'clip.jpg', { type: picture.type })
      const { storage_key } = await uploadFile({ file, purpose: 'clip_poster', workspaceId })
      const poster_url = `/api/uploads/platform/${storage_key}`
      await entities.ScreenClip.update(id, { poster_url, workspace_id: workspaceId })
      return true
    },
  }
}
