import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/accounting/copy.ts'
import { readOverInvoiced } from '#client/crm/accounting/invoices/data.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { isOfAgreement } from '#client/crm/records/shared/isOfAgreement.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { currencyName } from '#common/core/currencies.ts'
import type { OverInvoicing } from '#common/crm/accounting/invoices/functions.ts'

type Asked = { record_id: string } | { resourceId: string[] }

/** Where more was invoiced than the customer agrees to now: for a quotation or a deal, or of these invoices. */
export function useOverInvoiced(asked: Asked | null) {
  const isNothing = !asked || ('resourceId' in asked && !asked.resourceId.length)
  const { answer = [] } = useAnswer(
    async () => (isNothing ? [] : readOverInvoiced({ ...asked, __fresh: true })),
    change =>
      isOfAgreement(change) ||
      change.entity === 'CrmAccountingResource' ||
      // That is told of its drafts.
      (!!asked && 'record_id' in asked && change.id === asked.record_id),
    JSON.stringify(asked),
  )
  return answer
}

type WordsProps = Pick<OverInvoicing, 'amount' | 'currency' | 'isTaxed'> & {
  /** In a list, where it has only one line. */
  isShort?: boolean
  /** At an invoice: to how many of them the sum belongs. Each says so, and nobody is to add them up. */
  count?: number
}

/** What accounting has to do about it. */
export function OverInvoicedWords({ amount, currency, isTaxed, isShort, count = 1 }: WordsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { money } = useCrmFormatters()
  if (!amount || !currency)
    return t('More was invoiced than the customer has agreed to. Accounting has to correct that.')
  const own = money(amount, currencyName(currency, language))
  const sum = count > 1 ? t('{0} (for {1} invoices together)', own, count) : own
  if (isShort)
    return isTaxed ? t('Invoiced too much: {0}, with taxes', sum) : t('Invoiced too much: {0}, without taxes', sum)
  return isTaxed
    ? t(
        'Invoiced more than the customer has agreed to: {0}, with taxes. Accounting has to lower an invoice or write a credit note.',
        sum,
      )
    : t(
        'Invoiced more than the customer has agreed to: {0}, without taxes. Accounting has to lower an invoice or write a credit note.',
        sum,
      )
}

/** The same on the page of a quotation or a deal. */
export function OverInvoiced({ record_id }: { record_id: string }) {
  const [first] = useOverInvoiced({ record_id })
  return (
    first && (
      <Notice tone="warning" className="mt-md">
        <OverInvoicedWords {...first} />
      </Notice>
    )
  )
}
