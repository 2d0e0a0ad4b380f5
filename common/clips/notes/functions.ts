import type {} from '#common/clips/notes/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/** `revision`: the transcript that the person has changed. If somebody has saved another one since, it is refused. */
export const saveClipTranscript = change<
  (input: { clip_id: string; text: string; revision?: string }) => { transcript: RecordOf<'ScreenClipTranscript'> }
>({ cooldownMs: 0 })

/** Has written down what is said in a clip. The transcript itself tells how far that is. */
export const writeClipDown = change<(input: { clip_id: string }) => object>({ cooldownMs: 0 })

/** Divides a clip into chapters, by its transcript. */
export const generateClipChapters = read<(input: { clip_id: string; language: Language }) => { added: number }>({
  isDirect: true,
})

/** Says in a few sentences what its transcript says. */
export const summarizeClip = read<
  (input: { clip_id: string; language: Language }) => { summary: RecordOf<'ScreenClipSummary'> }
>({ isDirect: true })
