import { describeFilm } from '#client/clips/shared/describeFilm.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A device that was too busy to draw it tries so often, and later on takes more time for it. */
const TRIES = 3
const PAUSE_MS = 20_000
const tries = new Map<string, number>()
let last = Promise.resolve()

type Clip = Pick<RecordOf<'ScreenClip'>, 'id' | 'file_url' | 'poster_url' | 'workspace_id'>

type Film = Awaited<ReturnType<typeof describeFilm>>

/** Gives a clip its still picture. Nobody waits for it, and it plays without one. `known`: what has been drawn of it already. */
export function addMissingPicture(clip: Clip, known?: Film) {
  const { id, file_url, poster_url, workspace_id } = clip
  if (!file_url || poster_url || !workspace_id || tries.has(id)) return
  const attempt = async () => {
    const count = (tries.get(id) ?? 0) + 1
    tries.set(id, count)
    try {
      const film = (count === 1 && known) || (await describeFilm(file_url, workspace_id, count * PAUSE_MS))
      if (await film.addPicture(clip)) return
    } catch (error) {
      console.warn('Failed to generate clip poster', error)
    }
    if (count < TRIES) setTimeout(() => void enqueue(), PAUSE_MS)
  }
  const enqueue = () => (last = last.then(attempt)) // one film at a time
  void enqueue()
}
