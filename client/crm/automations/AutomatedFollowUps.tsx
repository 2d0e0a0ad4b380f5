import { useText } from '#client/crm/automations/copy.ts'
import { RecordRunList } from '#client/crm/automations/shared/RecordRunList.tsx'
import { useRecordRuns } from '#client/crm/automations/shared/useRecordRuns.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import type { AutomationEventType } from '#common/automations/catalogue/events.ts'

/** What follows from these has a section of its own. */
const elsewhere: AutomationEventType[] = ['crm.ticket.macro_requested', 'crm.lead.enrolled', 'crm.deal.onboarding']

/** What rules have done about a record, and what they still wait for. */
export default function AutomatedFollowUps({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const all = useRecordRuns(record.id)
  const runs = all.runs.filter(({ event }) => !elsewhere.includes(event))
  return (
    <RecordBlock title={t('Automated follow-ups')} count={runs.length} isWaiting={all.isLoading && !all.runs.length}>
      <RecordRunList {...all} runs={runs} record_id={record.id} canEdit={canEdit} />
    </RecordBlock>
  )
}
