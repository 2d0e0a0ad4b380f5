import { useText } from '#client/forms/builder/copy.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface FormListFieldProps {
  lists: readonly RecordOf<'List'>[]
  value?: string
  onChange: (id: string) => void
}

/** Where the form lies. Without a list, saving makes one. */
export function FormListField({ lists, value = '', onChange }: FormListFieldProps) {
  const t = useText()
  if (!lists.length) return null
  return (
    <ChoiceField
      label={t('Target Form List')}
      placeholder={t('Select a form list')}
      value={value}
      onChange={onChange}
      options={lists.map(({ id, name }) => [id, name] as const)}
    />
  )
}
