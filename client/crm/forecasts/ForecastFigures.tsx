import type { CSSProperties } from 'react'
import { useText } from '#client/crm/forecasts/copy.ts'
import { ForecastFact } from '#client/crm/forecasts/ForecastFact.tsx'
import { CrmAmount } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { ForecastPlan } from '#common/crm/forecasts/functions.ts'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'

interface ForecastFiguresProps {
  plan: ForecastPlan
  target: SalesTarget
  isSubmitted: boolean
}

/** The surest first. */
const categories = ['CLOSED', 'COMMIT', 'BEST_CASE', 'PIPELINE', 'OMITTED'] as const

/** How far the period is, and of what that is made. */
export function ForecastFigures({ plan, target, isSubmitted }: ForecastFiguresProps) {
  const t = useText()
  const { status } = useRecordWords()
  const { decimal, money, dateOnly, percent } = useCrmFormatters()
  const { totals, counts, submittedEstimate, pipelineCoverage, accuracy } = plan
  const nameOf = (category: (typeof categories)[number]) => (category === 'CLOSED' ? t('Closed won') : status(category))
  const parts = categories.slice(0, -1).map(category => ({ category, size: Number(totals[category]) }))
  const whole = parts.reduce((sum, { size }) => sum + size, 0)
  const aim = Number(target.target)
  const all = Math.max(whole, aim) || 1
  const place = { '--target': `${(100 * aim) / all}%` } as CSSProperties
  const hidden = plan.hidden > 0 && (
    <Notice>{t('Deals that are not shared with you, and count nowhere here: {0}', plan.hidden)}</Notice>
  )
  // Zeros would read as if there were nothing.
  if (hidden && !Object.values(counts).some(Boolean)) return hidden
  return (
    <section aria-label={t('Commit + closed estimate')}>
      {hidden}
      <dl className="forecast-figures">
        <ForecastFact label={t('Commit + closed estimate')}>
          <CrmAmount amount={submittedEstimate} currency={target.currency} />
        </ForecastFact>
        <ForecastFact label={t('Target until {0}', dateOnly(target.endsOn, { day: 'numeric', month: 'short' }))}>
          <CrmAmount amount={target.target} currency={target.currency} />
        </ForecastFact>
        <ForecastFact label={t('Pipeline / remaining target')}>
          <bdi>{pipelineCoverage === null ? '—' : decimal(pipelineCoverage)}</bdi>
        </ForecastFact>
      </dl>
      <div className="forecast-split" style={place} aria-hidden>
        {parts.map(({ category, size }) =>
          size ? <i key={category} data-category={category} style={{ flexGrow: size / all }} /> : null,
        )}
        {aim > 0 && <span data-early={aim < all / 4 || undefined}>{t('Target')}</span>}
      </div>
      <dl className="forecast-parts">
        {categories.map(category => (
          <div key={category}>
            <dt>
              <i className="forecast-swatch" data-category={category} />
              {nameOf(category)}
            </dt>
            <dd>
              <b>
                <bdi>{money(totals[category], '')}</bdi>
              </b>
              <span className="text-muted">
                {counts[category] === 1 ? t('1 deal') : t('{0} deals', counts[category])}
              </span>
            </dd>
          </div>
        ))}
      </dl>
      {isSubmitted && (
        <p className="mt-md text-muted">
          {accuracy ? (
            <>
              {t('Estimate error after period close')}: <bdi dir="ltr">{decimal(accuracy.signedError)}</bdi> ·{' '}
              <bdi dir="ltr">
                {accuracy.percentageError === null ? '—' : percent(Number(accuracy.percentageError) * 100)}
              </bdi>
            </>
          ) : (
            t('Accuracy is available after the period closes.')
          )}
        </p>
      )}
    </section>
  )
}
