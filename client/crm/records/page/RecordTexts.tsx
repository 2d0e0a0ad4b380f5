import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { fieldTitle } from '#common/crm/records/fields.ts'

/** What people have written about a record at more length. */
export function RecordTexts({ record }: { record: RecordOf<'CrmRecord'> }) {
  const { language } = useLanguage()
  return useFields(record.kind).map(field => {
    const text = field.type === 'textarea' && !field.own && record[field.name as 'description']
    return (
      text && (
        <RecordBlock key={field.name} title={fieldTitle(field, language)}>
          <p className="whitespace-pre-wrap" dir="auto">
            {text}
          </p>
        </RecordBlock>
      )
    )
  })
}
