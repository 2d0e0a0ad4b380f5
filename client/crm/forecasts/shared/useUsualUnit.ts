import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'

/** In what targets and commissions are counted that somebody begins to write: as the products are. */
export function useUsualUnit(isAsked?: boolean) {
  const currency = useUsualCurrency(isAsked)
  return { currency, amountUnit: currency === 'IRR' ? 'RIAL' : currency }
}
