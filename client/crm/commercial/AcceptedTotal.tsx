import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { saveRecordNow } from '#client/crm/records/shared/data.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { currencyName } from '#common/core/currencies.ts'
import { compareDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'

type CrmRecord = RecordOf<'CrmRecord'>

/** Where a customer has accepted another total than their deal says, whoever looks after that can take it over: figures go by the deal. */
export function AcceptedTotal({ quotation }: { quotation: CrmRecord }) {
  const deal_id = quotation.status === 'ACCEPTED' ? quotation.deal_id : null
  const { record: deal } = useRecord('CrmRecord', deal_id)
  const accepted = deal_id && ({ deal_id, kind: 'QUOTE', status: 'ACCEPTED', archived_at: null } as const)
  const { records } = useRecords('CrmRecord', accepted ? { query: accepted, projection: 'row', limit: 1 } : null)
  // What was agreed later holds in the place of this.
  return deal && records[0]?.id === quotation.id && <OfDeal deal={deal} quotation={quotation} />
}

function OfDeal({ deal, quotation: { amount, currency } }: { deal: CrmRecord; quotation: CrmRecord }) {
  const t = useText()
  const { language } = useLanguage()
  const { money } = useCrmFormatters()
  const { canEdit } = useRecordLevel(deal)
  const { isLocked } = useFieldAccess()
  if (!canEdit || isLocked('amount') || !amount || !deal.amount) return null
  if (currency === deal.currency && compareDecimals(amount, deal.amount) === 0) return null
  const sumOf = (of: Pick<CrmRecord, 'amount' | 'currency'>) =>
    money(of.amount, of.currency && currencyName(of.currency, language))
  const takeOver = () =>
    attempt(() => saveRecordNow({ record_id: deal.id, amount, currency }), {
      failed: t('The amount of the deal was not changed'),
    })
  return (
    <Notice
      className="mt-md"
      action={
        <Button variant="link" onClick={() => void takeOver()}>
          {t('Use the accepted total')}
        </Button>
      }
    >
      {t('The customer has accepted {0}, and the deal says {1}.', sumOf({ amount, currency }), sumOf(deal))}
    </Notice>
  )
}
