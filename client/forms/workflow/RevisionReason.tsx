import { useText } from '#client/forms/workflow/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/** Why somebody changes what was sent. It stands in the history. */
export function RevisionReason({ value, onChange }: { value: string; onChange: (reason: string) => void }) {
  const t = useText()
  return (
    <FormField label={t('Reason')}>
      <Textarea dir="auto" rows={2} maxLength={10_000} value={value} onChange={event => onChange(event.target.value)} />
    </FormField>
  )
}
