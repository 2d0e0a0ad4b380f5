import { useText } from '#client/crm/accounting/copy.ts'

/** What accounting counts an amount in. Rials and tomans are two units of one currency: nobody should take one for the other. */
export function useUnitName() {
  const t = useText()
  return ({ currency, amountUnit }: { currency?: string | null; amountUnit?: string | null }) => {
    const unit = amountUnit?.toUpperCase()
    if (unit === 'TOMAN') return t('tomans')
    if (unit === 'RIAL' || unit === 'IRR') return t('rials')
    return [currency, amountUnit !== currency && amountUnit].filter(Boolean).join(' · ')
  }
}
