import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { PropertyValues } from '#client/crm/properties/shared/PropertyValues.tsx'

export default function PropertiesOfCustomer({ customer: { id } }: CustomerSectionProps) {
  return <PropertyValues target_kind="CrmCustomer" target_id={id} />
}
