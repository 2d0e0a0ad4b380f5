import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/forecasts/copy.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import type { SalesTarget, SalesTargetMeasure, SalesTargetScope } from '#common/crm/forecasts/records.ts'

/** What people read for a target: whose it is, when, and what it counts. */
export function useTargetWords() {
  const t = useText()
  const { person, teamName } = useRecordWords()
  const { dateOnly } = useCrmFormatters()
  const { records: territories } = useRecords('CrmTerritory', { sort: 'name' })
  const scopes: Record<SalesTargetScope, string> = {
    REP: t('Salesperson'),
    TEAM: t('Team'),
    TERRITORY: t('Territory'),
  }
  const measures: Record<SalesTargetMeasure, string> = {
    WON_VALUE: t('Won value'),
    WON_COUNT: t('Won count'),
    INVOICED_VALUE: t('Invoiced net value'),
    CASH_VALUE: t('Collected payments'),
    PRODUCT_QUANTITY: t('Invoiced product quantity'),
    GROSS_MARGIN: t('Gross margin'),
  }
  return {
    scopes,
    measures,
    territories: territories.filter(({ archived }) => !archived),
    whose: ({ scope, scopeId }: Pick<SalesTarget, 'scope' | 'scopeId'>) =>
      scope === 'REP'
        ? person(scopeId).name
        : ((scope === 'TEAM' ? teamName(scopeId) : territories.find(({ id }) => id === scopeId)?.name) ??
          scopes[scope]),
    daysOf: ({ startsOn, endsOn }: Pick<SalesTarget, 'startsOn' | 'endsOn'>) =>
      `${dateOnly(startsOn)} – ${dateOnly(endsOn)}`,
  }
}
