import { useText } from '#client/crm/records/editor/copy.ts'
import type { OwnValues } from '#client/crm/records/editor/ownOfNew.ts'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import type { CrmField } from '#common/crm/records/fields.ts'

/** More of them would hide what everybody fills in. */
const MOST_OPEN = 6

interface OwnFieldsOfNewProps {
  fields: readonly CrmField[]
  values: OwnValues
  onChange: (values: OwnValues) => void
}

/** What the workspace wants to know of a new record besides. */
export function OwnFieldsOfNew({ fields, values, onChange }: OwnFieldsOfNewProps) {
  const t = useText()
  if (!fields.length) return null
  return (
    <details open={fields.length <= MOST_OPEN}>
      <summary>{t('Custom properties')}</summary>
      <div className="grid gap-lg pt-md md:grid-cols-2">
        {fields.map(field => (
          <FieldInput
            key={field.name}
            field={field}
            values={{ [field.name]: values[field.name] ?? (field.type === 'flag' ? false : '') }}
            onChange={change => onChange({ ...values, ...change })}
          />
        ))}
      </div>
    </details>
  )
}
