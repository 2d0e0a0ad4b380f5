import '#common/crm/properties/activity.ts'
import { useText } from '#client/crm/properties/copy.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { FieldText } from '#client/crm/records/shared/fields/FieldText.tsx'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function Values({ event: { field, from, to } }: { event: CrmActivityEvent<'PROPERTY_CHANGED'> }) {
  const t = useText()
  const say = (value: unknown) => (value === null ? '—' : <FieldText field={field} value={value} />)
  // What a reference is called, only those know who may open it.
  if (field.type === 'reference' || field.type === 'image') return null
  return (
    <span className="crm-values">
      <bdi>{say(from)}</bdi>
      <RiridaArrowRight aria-label={t('became')} size={12} className="rtl:-scale-x-100" />
      <bdi className="font-medium text-text">{say(to)}</bdi>
    </span>
  )
}

export default {
  follows: ['CrmProperty'],
  views: {
    PROPERTY_CHANGED: { nameOf: ({ field }) => field.title, iconOf: () => RiridaPencil, Content: Values },
  },
} satisfies FeatureActivities
