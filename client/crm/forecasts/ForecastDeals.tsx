import { useMemo, useState, useSyncExternalStore } from 'react'
import { useText } from '#client/crm/forecasts/copy.ts'
import { listForecastDeals } from '#client/crm/forecasts/data.ts'
import { ForecastCategoryForm } from '#client/crm/forecasts/ForecastCategoryForm.tsx'
import { createPatientPages } from '#client/crm/forecasts/shared/createPatientPages.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'

interface ForecastDealsProps {
  target: SalesTarget
  target_id: string
  /** What was submitted is not changed any more. */
  submission_id?: string
}

/** The deals of a forecast, the surest first. What is won comes last. */
export function ForecastDeals({ target: { currency }, target_id, submission_id }: ForecastDealsProps) {
  const t = useText()
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim())
  const pages = useMemo(
    () =>
      createPatientPages(
        (after, limit) => listForecastDeals({ target_id, submission_id, text, after, limit }),
        ['CrmRecord', 'CrmSalesTarget'],
      ),
    [target_id, submission_id, text],
  )
  const { records, isLoading, error } = useSyncExternalStore(pages.subscribe, pages.getState)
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
      <ErrorNotice error={error} onRetry={pages.reload} />
      {records.length > 0 && (
        <div className="forecast-row forecast-head" aria-hidden>
          <span>{t('Deal')}</span>
          <span>{t('Closes')}</span>
          <span />
          <span>{t('Category')}</span>
          <span>{t('Amount, {0}', currency)}</span>
        </div>
      )}
      <LongList rows={records} rowHeight="var(--rd-row-h)" onNearEnd={pages.loadMore}>
        {deal => (
          <ForecastCategoryForm
            key={`${deal.id} ${deal.revision}`}
            deal={deal}
            customer={customers.get(deal.customer_id)?.name}
            onChanged={pages.reload}
            canChange={!submission_id && deal.category !== 'CLOSED'}
          />
        )}
      </LongList>
      {!records.length &&
        (isLoading ? (
          <WaitingRows className="h-row" />
        ) : (
          !error && (
            <p className="text-muted">
              {text ? t('No deal of this forecast matches.') : t('No deal closes in this period yet.')}
            </p>
          )
        ))}
    </section>
  )
}
