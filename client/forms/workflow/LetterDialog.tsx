import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { reviseFormResponse } from '#client/forms/workflow/data.ts'
import { RevisionReason } from '#client/forms/workflow/RevisionReason.tsx'
import { useLetterWords } from '#client/forms/workflow/useLetterWords.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { ResponseCorrespondence } from '#common/forms/records.ts'
import type { FormResponseDetails } from '#common/forms/workflow/functions.ts'
import type { LetterField } from '#common/forms/workflow/letterWords.ts'
import { CLASSIFICATIONS } from '#common/forms/workflow/records.ts'

const choices: { [Field in LetterField]?: readonly string[] } = {
  direction: ['INCOMING', 'OUTGOING', 'INTERNAL'],
  priority: ['NORMAL', 'URGENT', 'IMMEDIATE'],
  classification: CLASSIFICATIONS,
  relation: ['NONE', 'REPLY', 'FOLLOW_UP', 'RELATED'],
}

const newLetter = (subject: string): ResponseCorrespondence => ({
  kind: 'LETTER',
  direction: 'INTERNAL',
  priority: 'NORMAL',
  classification: 'NORMAL',
  relation: 'NONE',
  subject,
  sender: '',
  recipient: '',
  document_date: '',
  external_reference: '',
  related_reference: '',
  archive_code: '',
})

interface LetterDialogProps {
  details: FormResponseDetails
  onClose: () => void
}

/** Makes a letter of a response, or changes what is written on its head. */
export function LetterDialog({ details, onClose }: LetterDialogProps) {
  const t = useText()
  const [{ response, form }] = useState(details)
  const { fields, say } = useLetterWords()
  const request = useRequest('FORM_REVISION', response.id)
  const [letter, setLetter] = useState({ ...newLetter(form.name), ...response.correspondence })
  const [reason, setReason] = useState('')
  const change = (field: LetterField, value: string) => setLetter({ ...letter, [field]: value })
  const save = () => {
    const seen = { responseId: response.id, expected_revision: response.content_revision }
    return request.send(reviseFormResponse, { ...seen, reason, answers: {}, correspondence: letter }, form.name)
  }
  return (
    <FormDialog
      title={t('Letter details')}
      saveLabel={t('Save')}
      canSave={!!reason.trim()}
      save={save}
      request={request}
      onClose={onClose}
      className="md:w-[640px]"
    >
      <div className="grid gap-lg md:grid-cols-2">
        {fields.map(([field, label]) => {
          const options = choices[field]
          const control = { label, value: letter[field], onChange: (value: string) => change(field, value) }
          if (options)
            return <ChoiceField key={field} {...control} options={options.map(code => [code, say(code)] as const)} />
          if (field === 'document_date') return <DayField key={field} {...control} />
          return (
            <FormField key={field} label={label} className={field === 'subject' ? 'md:col-span-2' : undefined}>
              <Input
                dir="auto"
                maxLength={500}
                value={letter[field]}
                onChange={event => change(field, event.target.value)}
              />
            </FormField>
          )
        })}
      </div>
      <RevisionReason value={reason} onChange={setReason} />
    </FormDialog>
  )
}
