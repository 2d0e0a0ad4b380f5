import { useQuotationChange } from '#client/crm/commercial/shared/useQuotationChange.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { DropdownMenuItem } from '#client/ui/kit/DropdownMenu.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Changes a quotation from a menu, as far as that is possible. */
export function QuotationChangeItem({ record }: { record: RecordOf<'CrmRecord'> }) {
  const change = useQuotationChange(record)
  return (
    change && (
      <DropdownMenuItem onSelect={change.begin}>
        <RiridaPencil />
        {change.label}
      </DropdownMenuItem>
    )
  )
}
