import { useText } from '#client/crm/forecasts/copy.ts'
import { ForecastCategoryForm } from '#client/crm/forecasts/ForecastCategoryForm.tsx'
import type { useForecastDeals } from '#client/crm/forecasts/useForecastDeals.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'

interface ForecastDealsProps {
  deals: ReturnType<typeof useForecastDeals>
  currency: string
  /** What was submitted is not changed any more. */
  canChange: boolean
  /** There are others that the person does not see, as they have read above. */
  hasHidden: boolean
}

/** The deals of a forecast, the surest first. What is won comes last. */
export function ForecastDeals({ deals, currency, canChange, hasHidden }: ForecastDealsProps) {
  const t = useText()
  const { typed, setTyped, text, records, isLoading, error, loadMore, reload } = deals
  const customers = useCustomersOf(records)
  return (
    <section aria-label={t('Deal categories')} className="forecast-deals">
      <RiridaSearchInput
        aria-label={t('Find deal to classify')}
        placeholder={t('Find deal to classify')}
        maxLength={200}
        value={typed}
        onChange={event => setTyped(event.target.value)}
      />
      <ErrorNotice error={error} onRetry={reload} />
      {records.length > 0 && (
        <div className="forecast-row forecast-head" aria-hidden>
          <span>{t('Deal')}</span>
          <span>{t('Closes')}</span>
          <span />
          <span>{t('Category')}</span>
          <span>{t('Amount, {0}', currency)}</span>
        </div>
      )}
      <LongList as="ul" rows={records} rowHeight="var(--rd-row-h)" onNearEnd={loadMore}>
        {deal => (
          <ForecastCategoryForm
            key={`${deal.id} ${deal.revision}`}
            deal={deal}
            currency={currency}
            customer={customers.get(deal.customer_id)?.name}
            onChanged={reload}
            canChange={canChange && deal.category !== 'CLOSED'}
          />
        )}
      </LongList>
      {!records.length &&
        (isLoading ? (
          <WaitingRows className="h-row" />
        ) : (
          !error &&
          (text || !hasHidden) && (
            <p className="text-muted">
              {text
                ? t('No deal of this forecast matches.')
                : t('No deal closes in this period yet. Give deals an expected close, and they appear here.')}
            </p>
          )
        ))}
    </section>
  )
}
