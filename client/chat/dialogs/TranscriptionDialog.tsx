import { useState } from 'react'
import { transcribeVoiceNote, updateChatMessage } from '#client/chat/data.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { entities } from '#client/core/data/entities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { SpokenLanguage } from '#common/chat/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { languageNames } from '#common/core/text/language.ts'

interface TranscriptionDialogProps {
  message: RecordOf<'ChatMessage'>
  isOwn: boolean
  onClose: () => void
}

const PATIENCE_MS = 125_000

/** Writes down what somebody has said. Who has said it can put it into the message, where everybody can find it. */
export default function TranscriptionDialog({ message, isOwn, onClose }: TranscriptionDialogProps) {
  const t = useText()
  const [spoken, setSpoken] = useState<SpokenLanguage>(useLanguage().language === 'fa' ? 'fa' : 'en')
  const [transcript, setTranscript] = useState('')
  /** What the message said when this was written down. */
  const [before, setBefore] = useState(message.body_rich)

  async function transcribe() {
    const { body_rich } = await entities.ChatMessage.get(message.id, { __fresh: true })
    const { text } = await transcribeVoiceNote({ messageId: message.id, language: spoken, __timeoutMs: PATIENCE_MS })
    setBefore(body_rich)
    setTranscript(text)
    return false // there is more to do
  }
  async function add() {
    const latest = await entities.ChatMessage.get(message.id, { __fresh: true })
    if (latest.deleted_at || latest.body_rich !== before) throw new Error('Check the latest message before saving.')
    const bodyRich = [before, transcript].flatMap(text => text.trim() || []).join('\n\n')
    await updateChatMessage({ messageId: message.id, bodyRich })
  }

  const end = isOwn ? t('Add to message') : t('Done')
  return (
    <FormDialog
      title={t('Voice note transcript')}
      description={
        isOwn
          ? t(
              'Transcribing sends this recording to OpenAI. Review the text before adding it to the message. Everyone with access to this chat can then read and search it.',
            )
          : t('Transcribing sends this recording to OpenAI. Only you see the text.')
      }
      saveLabel={transcript ? end : t('Transcribe with OpenAI')}
      canSave={!transcript || !!transcript.trim()}
      save={() => {
        if (!transcript) return transcribe()
        return isOwn ? add() : undefined
      }}
      onClose={onClose}
    >
      {transcript ? (
        <FormField label={t('Transcript')}>
          <Textarea
            rows={6}
            dir="auto"
            readOnly={!isOwn}
            value={transcript}
            onChange={({ target }) => setTranscript(target.value)}
          />
        </FormField>
      ) : (
        <SegmentedControl
          ariaLabel={t('Language')}
          value={spoken}
          onValueChange={setSpoken}
          options={(['fa', 'en'] as const).map(value => ({ value, label: languageNames[value] }))}
        />
      )}
    </FormDialog>
  )
}
