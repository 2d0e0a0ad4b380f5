import { useText } from '#client/tasks/fields/copy.ts'
import { fieldKindOf } from '#client/tasks/fields/fieldTypes.ts'
import { foldText } from '#client/ui/command/searchText.ts'
import { FieldTypeIcon } from '#client/ui/fields/FieldTypeIcon.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import type { CustomField } from '#common/fields/customFields.ts'

const MOST = 6

interface KnownFieldsProps {
  /** Those of other places. */
  fields: readonly CustomField[]
  /** What the person has typed as a name. */
  query: string
  placeName: (field: CustomField) => string | undefined
  onChoose: (field: CustomField) => void
}

/** Fields that other places have already: whoever takes one of these need not describe it again. */
export function KnownFields({ fields, query, placeName, onChoose }: KnownFieldsProps) {
  const t = useText()
  const wanted = foldText(query)
  const found = new Map<string, CustomField>()
  for (const field of fields)
    if (fieldKindOf(field.field_type) && field.location_type !== 'task' && foldText(field.name).includes(wanted))
      found.set(foldText(`${field.name} ${field.field_type}`), field)
  if (!found.size) return
  return (
    <fieldset className="field-form-wide field-form-known" aria-label={t('Use a field of another list')}>
      <small>{t('Use a field of another list')}</small>
      {[...found.values()].slice(0, MOST).map(field => (
        <Chip key={field.id} title={placeName(field)} onClick={() => onChoose(field)}>
          <FieldTypeIcon type={field.field_type} size={14} />
          <bdi>{field.name}</bdi>
        </Chip>
      ))}
    </fieldset>
  )
}
