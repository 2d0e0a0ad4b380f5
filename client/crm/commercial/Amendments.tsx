import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { useReplacement } from '#client/crm/commercial/shared/useReplacement.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** The quotations that change this one, and the one that the customer has accepted in its place. */
export function Amendments({ quotation }: { quotation: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { id } = quotation
  const { records } = useRecords('CrmRecord', { query: { amends_id: id }, projection: 'row', limit: 20 })
  const other = useReplacement(quotation)
  const linkTo = (record: string, title?: string) => (
    <Link
      dir="auto"
      className="truncate font-medium text-primary"
      to={createPageUrl('CRM', { section: 'quotes', record })}
    >
      {title}
    </Link>
  )
  return (
    <>
      {other && (
        <Notice className="mb-md">
          {t('The customer has accepted another quotation in place of this one:')}{' '}
          {other.record_id && linkTo(other.record_id, other.title)} · <CrmTime value={other.accepted_at} />
        </Notice>
      )}
      {records.map(
        amendment =>
          amendment.id !== other?.record_id && (
            <p key={amendment.id} className="flex gap-xs text-muted">
              {amendment.status === 'ACCEPTED' ? t('Amended by') : t('Meant to take its place:')}{' '}
              {linkTo(amendment.id, amendment.title)}
              {amendment.status !== 'ACCEPTED' && <span>· {recordStatusLabel(amendment.status, language)}</span>}
            </p>
          ),
      )}
    </>
  )
}
