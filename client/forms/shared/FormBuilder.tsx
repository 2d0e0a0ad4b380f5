import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BuilderBar } from '#client/forms/builder/BuilderBar.tsx'
import { useText } from '#client/forms/builder/copy.ts'
import { FormEditor } from '#client/forms/builder/FormEditor.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { Language } from '#common/core/text/language.ts'
import { formTitleOf, normalizeFormSchema } from '#common/forms/normalizeFormSchema.ts'
import type { FormSchema } from '#common/forms/schema.ts'

interface FormBuilderProps {
  processDraft: { schema: unknown; language?: Language }
  onSaveProcessForm: (schema: FormSchema) => unknown
  onCloseProcessForm: () => void
}

/** Builds a form that another feature keeps, such as a step of a process. */
export function FormBuilder({ processDraft, onSaveProcessForm, onCloseProcessForm }: FormBuilderProps) {
  const t = useText()
  const { language: uiLanguage } = useLanguage()
  const language = processDraft.language ?? uiLanguage
  const [schema, setSchema] = useState(() => ({ ...normalizeFormSchema(processDraft.schema, language), language }))
  const [stored, setStored] = useState(schema)
  const [isSaving, setIsSaving] = useState(false)
  const { mayLeave } = useAppDialogs()
  const isUnsaved = schema !== stored
  useLeaveQuestion(isUnsaved, { isByQuery: true })

  async function save() {
    setIsSaving(true)
    const title = formTitleOf(schema, language)
    const isSaved = await attempt(async () => onSaveProcessForm({ ...schema, title }), {
      failed: t('Failed to save form'),
    })
    setIsSaving(false)
    if (isSaved) setStored(schema)
  }
  async function close() {
    if (!isUnsaved || (await mayLeave())) onCloseProcessForm()
  }
  return (
    <div className="form-builder">
      <BuilderBar schema={schema} back={close}>
        <Button busy={isSaving} onClick={() => void save()}>
          {t('Save')}
        </Button>
      </BuilderBar>
      <FormEditor schema={schema} change={setSchema as (change: (now: FormSchema) => FormSchema) => void} />
    </div>
  )
}
