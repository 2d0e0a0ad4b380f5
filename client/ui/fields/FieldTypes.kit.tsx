import { CUSTOM_FIELD_TYPES, getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import { FieldTypeIcon } from '#client/ui/fields/FieldTypeIcon.tsx'

export default function FieldTypes() {
  return (
    <ul className="grid grid-cols-[repeat(auto-fill,minmax(176px,1fr))] gap-x-lg gap-y-sm">
      {Object.keys(CUSTOM_FIELD_TYPES).map(type => (
        <li key={type} className="flex items-center gap-sm">
          <FieldTypeIcon type={type} />
          {getFieldTypeLabel(type)}
        </li>
      ))}
    </ul>
  )
}
