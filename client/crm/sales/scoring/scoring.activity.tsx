import '#common/crm/sales/scoring/activity.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import { definitionLabel } from '#common/crm/configuration/definitions.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function Score({ event: { rule, labelFa, score } }: { event: CrmActivityEvent<'LEAD_EVALUATED'> }) {
  const { language } = useLanguage()
  const format = useCrmFormatters()
  return (
    <span className="crm-values">
      <bdi>{definitionLabel({ name: rule, current: { labelFa } }, language)}</bdi>
      {score !== undefined && <b className="font-medium text-text">{format.count(score)}</b>}
    </span>
  )
}

export default {
  follows: ['CrmScoringRule'],
  views: {
    LEAD_EVALUATED: {
      nameOf: () => ['Lead evaluated', 'امتیاز سرنخ حساب شد', 'Aday puanlandı'],
      iconOf: () => RiridaGauge,
      Content: Score,
    },
  },
} satisfies FeatureActivities
