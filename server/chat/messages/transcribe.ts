import type { SpokenLanguage } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isVoiceNoteAttachment } from '#common/files/fileKinds.ts'
import { fileNameOf } from '#common/files/namesOfFiles.ts'
import { openModels } from '#server/assistant/shared/models.ts'
import { notTranscribed, transcriptionNotConfigured, voiceNoteTooLarge } from '#server/chat/errors.ts'
import { notFound } from '#server/core/errors.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import type { Settings } from '#server/core/settings.ts'

/** The service takes no more. */
const MOST_BYTES = 24 * 2 ** 20

const failed = () => notTranscribed()

/** Has written down what somebody says in a message. */
export function openTranscriber(settings: Settings) {
  const models = openModels(settings)
  return async ({ attachments = [] }: Pick<RecordOf<'ChatMessage'>, 'attachments'>, language: SpokenLanguage) => {
    if (!models.isSetUp) throw transcriptionNotConfigured()
    const note = attachments.find(isVoiceNoteAttachment) as { file_url?: string } | undefined
    const audio = note?.file_url && (await openStoredFile(settings.DATA_DIR, note.file_url))
    if (!audio) throw notFound()
    if (audio.size > MOST_BYTES) throw voiceNoteTooLarge()
    const { text } = await models.transcribe(audio, fileNameOf(note), language).catch(() => {
      throw failed()
    })
    if (!text) throw failed()
    return { text }
  }
}
