import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { readAcceptedTotal } from '#client/crm/commercial/data.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { saveRecordNow } from '#client/crm/records/shared/data.ts'
import { useRecordLevels } from '#client/crm/records/shared/useRecordLevel.ts'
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
  const query = deal_id && ({ deal_id, kind: 'QUOTE', status: 'ACCEPTED', archived_at: null } as const)
  const { records: accepted } = useRecords('CrmRecord', query ? { query, projection: 'row', limit: 20 } : null)
  const levelOf = useRecordLevels()
  const { isLocked } = useFieldAccess()
  // The one that was agreed last says it.
  if (!deal?.amount || accepted[0]?.id !== quotation.id || !levelOf(deal).canEdit || isLocked('amount')) return null
  return <OfDeal deal={deal} accepted={accepted} />
}

function OfDeal({ deal, accepted }: { deal: CrmRecord; accepted: readonly CrmRecord[] }) {
  const t = useText()
  const { language } = useLanguage()
  const { money } = useCrmFormatters()
  const { answer: total } = useAnswer(
    () => readAcceptedTotal({ deal_id: deal.id, __fresh: true }),
    // Its currency says what is counted.
    ({ id }) => id === deal.id,
    [deal.id, ...accepted.map(({ id }) => id)].join(' '),
  )
  if (!total || (total.currency === deal.currency && compareDecimals(total.amount, deal.amount!) === 0)) return null
  const sumOf = (of: Pick<CrmRecord, 'amount' | 'currency'>) =>
    money(of.amount, of.currency && currencyName(of.currency, language))
  const takeOver = () =>
    attempt(() => saveRecordNow({ record_id: deal.id, ...total }), {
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
      {Number(deal.amount)
        ? t('The customer has accepted {0}, and the deal says {1}.', sumOf(total), sumOf(deal))
        : t('The customer has accepted {0}, and the deal has no amount yet.', sumOf(total))}
    </Notice>
  )
}
