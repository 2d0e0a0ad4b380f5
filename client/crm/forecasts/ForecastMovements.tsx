import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import type { ForecastMovement, ForecastPlan, MovementReason } from '#common/crm/forecasts/functions.ts'

/** What has become of each deal since another submission. */
export function ForecastMovements({ rows, count, change }: NonNullable<ForecastPlan['movement']>) {
  const t = useText()
  const { money } = useCrmFormatters()
  const { status } = useRecordWords()
  const reasons: Record<MovementReason, string> = {
    NEW: t('New'),
    CLOSED_WON: t('Closed won'),
    LOST: status('LOST'),
    ARCHIVED: t('Archived'),
    CATEGORY_CHANGED: t('Another category'),
    AMOUNT_CHANGED: t('Amount changed'),
    CLOSE_DATE_CHANGED: t('Closes at another time'),
    OWNER_CHANGED: t('Handed on'),
    OTHERWISE_CHANGED: t('Changed'),
  }
  const whyOf = ({ reasons: all, before, after }: ForecastMovement) =>
    all
      .map(reason =>
        reason === 'CATEGORY_CHANGED'
          ? t('{0} → {1}', status(before!.category), status(after!.category))
          : reasons[reason],
      )
      .join(' · ')
  const amountOf = (side: ForecastMovement['before']) => (side ? money(side.amount, '') : '—')
  if (!count) return <p className="text-muted">{t('No movements.')}</p>
  return (
    <>
      <p className="forecast-moved">
        <span className="text-muted">{t('Commit + closed')}</span>
        <b dir="ltr">{change.startsWith('-') ? money(change, '') : `+${money(change, '')}`}</b>
      </p>
      <ul className="forecast-moves">
        {rows.map(row => (
          <li key={row.recordId}>
            <Link to={createPageUrl('CRM', { section: 'deals', record: row.recordId })}>
              <bdi>{row.title}</bdi>
            </Link>
            <span className="text-muted">{whyOf(row)}</span>
            <span dir="ltr">
              {amountOf(row.before)} → <b>{amountOf(row.after)}</b>
            </span>
          </li>
        ))}
      </ul>
      {count > rows.length && <p className="text-muted">{t('{0} more', count - rows.length)}</p>}
    </>
  )
}
