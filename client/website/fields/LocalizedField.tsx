import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { useSiteEditing } from '#client/website/siteEditing.ts'
import { directionOf } from '#common/core/text/language.ts'
import type { LocalizedText } from '#common/website/siteContent.ts'

interface LocalizedFieldProps {
  label: string
  value: LocalizedText
  onChange: (value: LocalizedText) => void
  /** For more than a line. */
  isLong?: boolean
}

/** A text of the website, in the language that is being edited. */
export function LocalizedField({ label, value, onChange, isLong }: LocalizedFieldProps) {
  const { editLang } = useSiteEditing()
  const Field = isLong ? Textarea : Input
  return (
    <FormField label={label}>
      <Field
        dir={directionOf(editLang)}
        lang={editLang}
        value={value[editLang] ?? ''}
        onChange={({ target }: { target: { value: string } }) => onChange({ ...value, [editLang]: target.value })}
      />
    </FormField>
  )
}
