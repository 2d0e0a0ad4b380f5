/*
 * Draws one accounting record as a list item that links to its own page. Name, amount and status
 * are the same in both layouts: a phone gets a short card, a wider screen a row of five cells with
 * captions for screen readers.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { AccountingStatus } from '#client/crm/accounting/AccountingStatus.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A record of an accounting system in a list. */
export function ReferenceRow({ resource }: { resource: RecordOf<'CrmAccountingResource'> }) {
  const t = useText()
  const { types } = useAccountingWords()
  const isPhone = usePhoneLayout()
  const { id, label, outstanding, total, asOf, resourceType } = resource
  // Also compared with the label below, so that the second cell shows the type instead of saying
  // the name twice.
  const name = nameOfResource(resource)
  const title = (
    <Link to={createPageUrl('CRM', { section: 'accounting', record: id })} dir="auto" className="row-table-title">
      {name}
    </Link>
  )
  // What is still outstanding goes before the total, and only null or undefined falls back. An
  // outstanding 0 of a total of 500 shows 0, not 500. The amount has to follow the spread to win
  // over a field of that name.
  const amount = <AccountingAmount {...resource} amount={outstanding ?? total} />
  if (isPhone)
    return (
      <li className="row-table-row row-card">
        {title}
        <div className="accounting-card-line">
          <AccountingStatus resource={resource} />
          {amount}
        </div>
      </li>
    )
  // The hidden caption of the amount tests outstanding for null just as the amount above does.
  // Change both together, or the caption would name the wrong figure.
  return (
    <li className="row-table-row">
      <div className="row-table-name">{title}</div>
      <span>
        <bdi>{label !== name && label ? label : types[resourceType]}</bdi>
      </span>
      <span>
        <span className="sr-only">{t('Original status')}: </span>
        <AccountingStatus resource={resource} />
      </span>
      <span className="text-end">
        <span className="sr-only">
          {outstanding != null ? t('Observed outstanding amount') : t('Observed total')}:{' '}
        </span>
        {amount}
      </span>
      <span className="text-muted">
        <span className="sr-only">{t('Source as of')}: </span>
        <CrmTime value={asOf} />
      </span>
    </li>
  )
}
