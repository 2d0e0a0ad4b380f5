import { RecordRunList } from '#client/crm/automations/shared/RecordRunList.tsx'
import { useRecordRuns } from '#client/crm/automations/shared/useRecordRuns.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** The tasks with which a customer begins, once a deal has been won. */
export default function OnboardingPanel({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const plan = useRecordRuns(record.id, 'crm.deal.onboarding')
  const isEmpty = !plan.runs.length && !plan.isLoading && !plan.error
  return (
    <RecordBlock
      isWaiting={!plan.runs.length && plan.isLoading}
      title={t('Customer onboarding')}
      count={
        isEmpty && (
          <span className="max-md:hidden">
            {t('An enabled plan for its won stage creates the original Tasks once.')}
          </span>
        )
      }
    >
      {plan.runs.some(({ halted }) => halted === 'review') && (
        <Notice>
          {t(
            'The Deal or its authority changed. Continuing requires a fresh review; committed Tasks and dependencies remain.',
          )}
        </Notice>
      )}
      {!isEmpty && <RecordRunList {...plan} record_id={record.id} canEdit={canEdit} />}
    </RecordBlock>
  )
}
