import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/imports/copy.ts'
import { RowContent } from '#client/crm/imports/RowContent.tsx'
import { useImportWords } from '#client/crm/imports/useImportWords.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Who has decided a row, how and why. */
export function DecidedRow({ row }: { row: RecordOf<'CrmImportRow'> }) {
  const t = useText()
  const { decision, problem } = useImportWords()
  const customer_id = (row.kind === 'CUSTOMER' && row.result_id) || ''
  const customer = useCustomerName(customer_id)
  return (
    <>
      <Notice tone="success">
        {decision(row)} · <CrmTime value={row.decided_at!} />
      </Notice>
      <RowContent row={row} />
      {row.problem && (row.corrected ?? row.corrected_product) && (
        <p className="text-muted">{t('Original source issue, corrected during review: {0}', problem(row.problem))}</p>
      )}
      {row.evidence && <p dir="auto">{row.evidence}</p>}
      {row.correction_evidence && row.correction_evidence !== row.evidence && (
        <p dir="auto">{t('Correction: {0}', row.correction_evidence)}</p>
      )}
      {customer && (
        <Link to={createPageUrl('CRM', { section: 'phonebook', customer: customer_id })}>
          <bdi>{customer}</bdi>
        </Link>
      )}
    </>
  )
}
