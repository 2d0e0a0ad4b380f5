import { useQuotationChange } from '#client/crm/commercial/shared/useQuotationChange.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Writes the next version of a quotation. What amends it stands in the menu. */
export function NewVersionButton({ record }: { record: RecordOf<'CrmRecord'> }) {
  const change = useQuotationChange(record)
  return (
    change &&
    !change.isAmendment && (
      <Button variant="outline" onClick={change.begin}>
        {change.label}
      </Button>
    )
  )
}
