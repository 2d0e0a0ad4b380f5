import type { ReactNode } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { openQuoteEditor } from '#client/crm/commercial/shared/openQuoteEditor.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { usualDocumentRules } from '#common/crm/commercial/approval/records.ts'

interface NewVersionButtonProps {
  record: RecordOf<'CrmRecord'>
  children: ReactNode
}

/** Writes the next version of a quotation, unless the rules of the workspace have it stay as it is. */
export function NewVersionButton({ record: { id, status }, children }: NewVersionButtonProps) {
  const { records } = useRecords('CrmApprovalPolicy', { limit: 1 })
  const { editableStatuses } = records[0]?.current?.documentRules ?? usualDocumentRules
  if (!editableStatuses.includes(status)) return null
  return <Button onClick={() => openQuoteEditor({ record_id: id })}>{children}</Button>
}
