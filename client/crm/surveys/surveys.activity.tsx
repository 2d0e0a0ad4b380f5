import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { useText } from '#client/crm/surveys/copy.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function Answer({ event: { from, name, rating } }: { event: CrmActivityEvent<'SURVEY_ANSWERED'> }) {
  const t = useText()
  const format = useCrmFormatters()
  return (
    <>
      <bdi>{from}</bdi>
      <span className="text-muted">
        <bdi>{name}</bdi>
        {!!rating && ` · ${t('Rating')}: ${format.count(rating)}`}
      </span>
    </>
  )
}

export default {
  follows: ['CrmSurvey'],
  views: {
    SURVEY_ANSWERED: {
      nameOf: () => ['Survey answered', 'به نظرسنجی پاسخ داده شد', 'Anket yanıtlandı'],
      iconOf: () => RiridaStar,
      Content: Answer,
    },
  },
} satisfies FeatureActivities
