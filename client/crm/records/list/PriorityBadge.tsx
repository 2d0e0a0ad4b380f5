import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import { type RecordPriority, recordStatusLabel } from '#common/crm/records/recordLabels.ts'

/** Only what is more important than the rest has a mark. */
export function PriorityBadge({ priority }: { priority?: RecordPriority }) {
  const { language } = useLanguage()
  if (priority !== 'URGENT' && priority !== 'HIGH') return null
  return (
    <RiridaBadge tone={priority === 'URGENT' ? 'danger' : 'warning'}>
      {recordStatusLabel(priority, language)}
    </RiridaBadge>
  )
}
