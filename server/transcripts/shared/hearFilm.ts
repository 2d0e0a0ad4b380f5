import { existsSync, openAsBlob } from 'node:fs'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { basename, join } from 'node:path'
import { openModels } from '#server/assistant/shared/models.ts'
import { pathOfFile } from '#server/core/files/openStoredFile.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import type { Settings } from '#server/core/settings.ts'
import { notSaved } from '#server/transcripts/errors.ts'
import { splitSound } from '#server/transcripts/shared/splitSound.worker.ts'

interface Said {
  text: string
  language: string | null | undefined
  /** In seconds from the beginning of the film. */
  start: number
  end: number | null
  /** The piece of the sound in which it is said. */
  piece: number
}

/** How far a long job has listened. */
export interface Heard {
  /** The piece of the sound that comes next. */
  piece: number
  said: Said[]
}

/** For a long job: all that is said in a film, in order. It goes on where it was. */
export async function hearFilm(
  settings: Settings,
  address: string,
  { state, change, signal, whose }: Pick<Working<Heard>, 'state' | 'change' | 'signal' | 'whose'>,
) {
  const film = pathOfFile(settings.DATA_DIR, address)
  if (!film || !existsSync(film)) throw notSaved()
  const folder = await mkdtemp(join(tmpdir(), 'ririda-sound-'))
  try {
    const said = state?.said ?? []
    const pieces = await splitSound(whose, { path: film, folder }, signal)
    for (let piece = state?.piece ?? 0; piece < pieces.length; piece++) {
      const { start, path } = pieces[piece]!
      const before = said.at(-1)?.text
      const sound = await openAsBlob(path)
      const heard = await openModels(settings).transcribe(sound, basename(path), undefined, before)
      for (const { text, ...at } of heard.segments ?? [{ start: 0, end: null, text: heard.text }])
        if (text)
          said.push({
            text,
            language: heard.language,
            start: start + at.start,
            end: at.end === null ? null : start + at.end,
            piece,
          })
      await change(async c => c.keep({ piece: piece + 1, said }))
    }
    return said
  } finally {
    await rm(folder, { recursive: true, force: true })
  }
}
