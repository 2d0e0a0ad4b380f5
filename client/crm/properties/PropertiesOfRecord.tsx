import { PropertyValues } from '#client/crm/properties/shared/PropertyValues.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'

export default function PropertiesOfRecord({ record: { id } }: RecordSectionProps) {
  return <PropertyValues target_kind="CrmRecord" target_id={id} />
}
