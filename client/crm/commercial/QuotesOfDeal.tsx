import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { OverInvoiced } from '#client/crm/accounting/shared/OverInvoiced.tsx'
import { AcceptedTotal } from '#client/crm/commercial/AcceptedTotal.tsx'
import { useText } from '#client/crm/commercial/copy.ts'
import QuotationVersionsPanel from '#client/crm/commercial/QuotationVersionsPanel.tsx'
import { openQuoteEditor } from '#client/crm/commercial/shared/openQuoteEditor.ts'
import { useReplacement } from '#client/crm/commercial/shared/useReplacement.ts'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { useIsReplaced } from '#client/crm/records/shared/useIsReplaced.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isLost, recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/**
 * What the customer was offered in this deal: the newest quotation as it stands, and a line for each of the others. One that came to nothing
 * makes room for what the customer has accepted.
 */
export default function QuotesOfDeal({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmRecord', {
    query: { deal_id: record.id, kind: 'QUOTE', archived_at: null },
    projection: 'row',
    limit: 20,
  })
  const { isHidden, isLocked } = useFieldAccess()
  const isClosed = isHidden('amount')
  const mayAdd = canEdit && !isLocked('amount')
  const accepted = records.find(({ status }) => status === 'ACCEPTED')
  const [newest] = records
  const standing = accepted && isLost(newest!.status) ? accepted : newest
  const replacement = useReplacement(standing?.amends_id ? standing : undefined)
  const shown = records.find(({ id }) => id === replacement?.record_id) ?? standing
  if (!shown && !mayAdd && !isLoading && !error) return null
  if (!shown || replacement === undefined)
    return (
      <RecordBlock
        title={t('Quotation')}
        isWaiting={isLoading || !!shown}
        isDaily
        actions={
          mayAdd &&
          !shown &&
          !isLoading &&
          !error && (
            <RiridaIconButton label={t('Add quotation')} onClick={() => openQuoteEditor({ deal_id: record.id })}>
              <RiridaPlus size={16} />
            </RiridaIconButton>
          )
        }
      >
        <ErrorNotice error={error} onRetry={reload} />
      </RecordBlock>
    )
  const others = records.filter(each => each !== shown)
  const quotationLine = (quotation: (typeof records)[number]) => {
    const { id, title, status, amount, currency } = quotation
    return (
      <li key={id}>
        <Link dir="auto" className="truncate" to={createPageUrl('CRM', { section: 'quotes', record: id })}>
          {title}
        </Link>
        <span className="text-muted">
          {status === 'ACCEPTED' ? <AcceptedWords id={id} /> : <OfferWords quotation={quotation} />}
        </span>
        {amount && <CrmAmount amount={amount} currency={currency} />}
      </li>
    )
  }
  return (
    <>
      {accepted && <AcceptedTotal quotation={accepted} />}
      {accepted && <OverInvoiced record_id={record.id} />}
      {!isClosed && <QuotationVersionsPanel key={shown.id} record={shown} canEdit={canEdit} deal={record} />}
      {/* Without amounts, nobody opens what stands in them. */}
      {isClosed ? (
        <RecordBlock title={t('Quotation')}>
          <ul className="quote-others">{records.map(quotationLine)}</ul>
        </RecordBlock>
      ) : (
        others.length > 0 && (
          <ul className="quote-others" aria-label={t('Other quotations')}>
            {others.map(quotationLine)}
          </ul>
        )
      )}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Load more')}
        </Button>
      )}
    </>
  )
}

/** Another one may hold in its place, also if that is archived or changes again. */
function AcceptedWords({ id }: { id: string }) {
  const t = useText()
  const { language } = useLanguage()
  const accepted = recordStatusLabel('ACCEPTED', language)
  return useIsReplaced(id) ? `${accepted} · ${t('Amended')}` : accepted
}

/** An amendment can not be accepted any more once another one has the place that it was to take. */
function OfferWords({ quotation }: { quotation: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { status } = quotation
  const isOvertaken = !!useReplacement(isLost(status) ? undefined : quotation)
  return isOvertaken ? t('Another was accepted') : recordStatusLabel(status, language)
}
