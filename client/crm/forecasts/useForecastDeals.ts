import { useMemo, useState, useSyncExternalStore } from 'react'
import { listForecastDeals } from '#client/crm/forecasts/data.ts'
import { createPatientPages } from '#client/crm/forecasts/shared/createPatientPages.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import type { AskedForecast } from '#common/crm/forecasts/functions.ts'

/** The deals of a forecast, all of them or those that somebody looks for. */
export function useForecastDeals({ target_id, submission_id }: AskedForecast) {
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
  const { loadMore, reload } = pages
  return { typed, setTyped, text, records, isLoading, error, loadMore, reload }
}
