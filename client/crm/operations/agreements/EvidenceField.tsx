/*
 * The field for a reason that AccountAccess, CoverageForm and PublishAgreement share. It keeps no
 * state and passes the text on as typed, up to 4000 characters; those dialogs trim it before
 * sending.
 */
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

interface EvidenceFieldProps {
  value: string
  onChange: (text: string) => void
}

/** Why somebody changes a service account. */
export function EvidenceField({ value, onChange }: EvidenceFieldProps) {
  const t = useText()
  return (
    <FormField label={t('Evidence and reason')} hint={t('It stands beside this change in the history.')}>
      <Textarea dir="auto" rows={2} maxLength={4000} value={value} onChange={event => onChange(event.target.value)} />
    </FormField>
  )
}
