import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { RiridaStatusCheck } from '#client/ui/icons/RiridaStatusCheck.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

function Exception({ event: { stage_id, reason } }: { event: CrmActivityEvent<'STAGE_EXCEPTION'> }) {
  const stage = useRecordWords().stages.get(stage_id)?.name
  return (
    <>
      {stage && <bdi className="font-medium">{stage}</bdi>}
      <p dir="auto" className="whitespace-pre-line">
        {reason}
      </p>
    </>
  )
}

export default {
  follows: ['CrmStageException'],
  views: {
    STAGE_EXCEPTION: {
      nameOf: () => ['Stage exception granted', 'اجازهٔ عبور داده شد', 'Eksiklere rağmen geçirildi'],
      iconOf: () => RiridaStatusCheck,
      Content: Exception,
    },
  },
} satisfies FeatureActivities
