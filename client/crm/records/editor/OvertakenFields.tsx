import { useText } from '#client/crm/records/editor/copy.ts'
import type { TypedRecord } from '#client/crm/records/editor/typedRecord.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { EditedKind } from '#common/crm/records/records.ts'

interface OvertakenFieldsProps {
  kind: EditedKind
  /** What both have changed. */
  overtaken: readonly (keyof TypedRecord)[]
  /** What the record holds now. */
  saved: TypedRecord
  onChange: (changes: Partial<TypedRecord>) => void
}

/** Tells somebody who edits a record what others have made of the same fields meanwhile. */
export function OvertakenFields({ kind, overtaken, saved, onChange }: OvertakenFieldsProps) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const fields = useFields(kind).filter(({ name }) => overtaken.some(each => each === name))
  if (!fields.length) return null
  return (
    <Notice>
      {t('Somebody has changed this while you were writing. Your words are kept; saving puts them in place of these:')}
      <ul>
        {fields.map(field => {
          const value = saved[field.name as keyof TypedRecord]
          return (
            <li key={field.name} className="flex items-center gap-sm">
              <span className="line-clamp-3 grow">
                {titleOf(field)}: {value ? <FieldText field={field} value={value} /> : t('empty')}
              </span>
              <Button type="button" size="sm" variant="ghost" onClick={() => onChange({ [field.name]: value })}>
                {t('Use this')}
              </Button>
            </li>
          )
        })}
      </ul>
    </Notice>
  )
}
