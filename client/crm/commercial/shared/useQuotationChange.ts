import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { openQuoteEditor } from '#client/crm/commercial/shared/openQuoteEditor.ts'
import { useReplacement } from '#client/crm/commercial/shared/useReplacement.ts'
import { useIsReplaced } from '#client/crm/records/shared/useIsReplaced.ts'
import type { RecordOf } from '#common/core/records.ts'
import { usualDocumentRules } from '#common/crm/commercial/approval/records.ts'

/**
 * How people change a quotation: by its next version, or by another one that takes its place once it is accepted. Nothing where the rules of
 * the workspace have it stay as it is, or where another one has its place already.
 */
export function useQuotationChange({ id, status }: Pick<RecordOf<'CrmRecord'>, 'id' | 'status'>) {
  const t = useText()
  const { records } = useRecords('CrmApprovalPolicy', { limit: 1 })
  const { editableStatuses } = records[0]?.current?.documentRules ?? usualDocumentRules
  const isReplaced = useIsReplaced(id)
  const isAgreed = !useReplacement({ id, status })
  if (isReplaced) return
  if (editableStatuses.includes(status))
    return { isAmendment: false, label: t('New version'), begin: () => openQuoteEditor({ record_id: id }) }
  if (status === 'ACCEPTED' && isAgreed)
    return { isAmendment: true, label: t('Amend'), begin: () => openQuoteEditor({ amends_id: id }) }
}
