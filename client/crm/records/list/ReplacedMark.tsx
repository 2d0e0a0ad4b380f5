import { useText } from '#client/crm/records/list/copy.ts'
import { useIsReplaced } from '#client/crm/records/shared/useIsReplaced.ts'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'

/** Says of an accepted quotation that another one holds in its place. */
export function ReplacedMark({ id }: { id: string }) {
  const t = useText()
  return useIsReplaced(id) ? <RiridaBadge tone="neutral">{t('Amended')}</RiridaBadge> : null
}
