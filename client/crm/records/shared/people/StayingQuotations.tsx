import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/records/shared/people/copy.ts'
import { useRecordLevels } from '#client/crm/records/shared/useRecordLevel.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { goesAlong } from '#common/crm/records/goesAlong.ts'

/** Whoever hands deals on reads which of their quotations do not go along. */
export function StayingQuotations({ of }: { of: readonly RecordOf<'CrmRecord'>[] }) {
  const t = useText()
  const { language } = useLanguage()
  const levelOf = useRecordLevels()
  const deals = new Map(of.flatMap(record => (record.kind === 'DEAL' ? [[record.id, record]] : [])))
  const query = { kind: 'QUOTE' as const, deal_id: [...deals.keys()], archived_at: null }
  const { records } = useRecords('CrmRecord', deals.size ? { query, projection: 'row' } : null)
  const staying = records.filter(
    quote => !goesAlong(quote, deals.get(quote.deal_id ?? '') ?? quote) || levelOf(quote).level !== 'MANAGE',
  )
  if (!staying.length) return null
  const names = staying.map(({ id, official_number, title }) => official_number || title || id)
  return (
    <Notice>
      {t('Quotations go along, but these stay with whoever has them: {0}', new Intl.ListFormat(language).format(names))}
    </Notice>
  )
}
