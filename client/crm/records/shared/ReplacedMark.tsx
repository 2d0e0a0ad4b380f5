import { useText } from '#client/crm/records/shared/copy.ts'
import { useIsReplaced } from '#client/crm/records/shared/useIsReplaced.ts'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { isLost } from '#common/crm/records/recordLabels.ts'

type Quotation = Pick<RecordOf<'CrmRecord'>, 'id' | 'kind' | 'status' | 'replaces_id' | 'quote_version'>

/** Says of a quotation that another one holds in its place, or in the place that it was to take. */
export function ReplacedMark({ record: { id, kind, status, replaces_id, quote_version = 1 } }: { record: Quotation }) {
  const t = useText()
  if (kind !== 'QUOTE' || isLost(status)) return null
  if (status === 'ACCEPTED') return <Mark id={id} name={t('Amended')} />
  // While a later version is written, the customer may have accepted the one before.
  return replaces_id && quote_version === 1 ? <Mark id={replaces_id} name={t('Another was accepted')} /> : null
}

/** `id`: in place of which there may be another. */
function Mark({ id, name }: { id: string; name: string }) {
  return useIsReplaced(id) ? <RiridaBadge tone="neutral">{name}</RiridaBadge> : null
}
