import { z } from 'zod'
import type { SpokenLanguage } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isVoiceNoteAttachment } from '#common/files/fileKinds.ts'
import { fileNameOf } from '#common/files/namesOfFiles.ts'
import { notFound, Refusal } from '#server/core/errors.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import type { Settings } from '#server/core/settings.ts'

const PATIENCE_MS = 120_000
/** The service takes no more. */
const MOST_BYTES = 24 * 2 ** 20
const answered = z.object({ text: z.string().trim().min(1) })

const failed = () => new Refusal(409, 'NOT_TRANSCRIBED', 'Could not transcribe this note. Try again.')

type Service = Pick<Settings, 'DATA_DIR' | 'OPENAI_KEY' | 'OPENAI_ADDRESS'>

/** Has written down what somebody says in a message. */
export const openTranscriber =
  ({ DATA_DIR, OPENAI_KEY, OPENAI_ADDRESS }: Service) =>
  async ({ attachments = [] }: Pick<RecordOf<'ChatMessage'>, 'attachments'>, language: SpokenLanguage) => {
    if (!OPENAI_KEY) throw new Refusal(409, 'NOT_CONFIGURED', 'Transcription is not configured')
    const note = attachments.find(isVoiceNoteAttachment) as { file_url?: string } | undefined
    const audio = note?.file_url && (await openStoredFile(DATA_DIR, note.file_url))
    if (!audio) throw notFound()
    if (audio.size > MOST_BYTES)
      throw new Refusal(409, 'VOICE_NOTE_TOO_LARGE', 'Choose a voice note smaller than 24 MB.')
    const form = new FormData()
    form.append('model', 'whisper-1')
    form.append('language', language)
    form.append('file', audio, fileNameOf(note)) // the service goes by its ending
    const answer = await fetch(`${OPENAI_ADDRESS}/audio/transcriptions`, {
      method: 'POST',
      headers: { authorization: `Bearer ${OPENAI_KEY}` },
      body: form,
      signal: AbortSignal.timeout(PATIENCE_MS),
    }).catch(() => {
      throw failed()
    })
    const { data } = answered.safeParse(answer.ok ? await answer.json().catch(() => null) : null)
    if (!data) throw failed()
    return data
  }
