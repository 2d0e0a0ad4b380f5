import { Link } from 'react-router'
import { useText } from '#client/crm/properties/copy.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import { searchResultPath } from '#client/shell/shared/searchResultPath.ts'
import type { PropertyValueRow } from '#common/crm/properties/functions.ts'

/** What a property holds, or has held. Of what is gone or closed to the person it says only that. */
export function HeldValue({
  row: { field, value, named, isUnavailable },
}: {
  row: Pick<PropertyValueRow, 'field' | 'value' | 'named' | 'isUnavailable'>
}) {
  const t = useText()
  if (field.type === 'image' && !isUnavailable) return <FileTiles files={value ? [value] : []} />
  if (field.type !== 'reference' && !isUnavailable) return <FieldText field={field} value={value} />
  if (!named) return t('Original item unavailable')
  return (
    <Link to={searchResultPath(named)} className="truncate text-primary" dir="auto">
      {named.title}
    </Link>
  )
}
