/*
 * Asks for instructions and has a task description drafted from them. The result goes to the
 * caller through onDrafted; nothing is stored here.
 */
import { useState } from 'react'
import { useText } from '#client/assistant/conversation/copy.ts'
import { draftTaskDescription } from '#client/assistant/data.ts'
import type { DescriptionDraft } from '#client/assistant/shared/openDescriptionDraft.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/**
 * Used twice: maxLength limits only what people type, so a longer starting text has to be cut
 * separately.
 */
const MOST_CHARACTERS = 10_000

export default function DescriptionDraftDialog({
  taskId,
  text = '',
  onDrafted,
  onClose,
}: DescriptionDraft & { onClose: () => void }) {
  const t = useText()
  const { language } = useLanguage()
  const [prompt, setPrompt] = useState(text.slice(0, MOST_CHARACTERS))
  // Runs as the save of the dialog. If the request fails, the rejection goes on to FormDialog and
  // onDrafted is not called.
  async function draft() {
    const { description } = await draftTaskDescription({ task_id: taskId, prompt, language })
    onDrafted(description)
  }
  return (
    <FormDialog
      title={t('Draft the description')}
      description={t('You read it before anything is saved.')}
      saveLabel={t('Draft')}
      canSave={!!prompt.trim()}
      save={draft}
      onClose={onClose}
    >
      <FormField label={t('What should it say?')}>
        <Textarea maxLength={MOST_CHARACTERS} value={prompt} onChange={event => setPrompt(event.target.value)} />
      </FormField>
    </FormDialog>
  )
}
