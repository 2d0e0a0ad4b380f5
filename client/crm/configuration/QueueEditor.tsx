import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { configureQueue } from '#client/crm/configuration/data.ts'
import { WorkflowDialog } from '#client/crm/configuration/WorkflowDialog.tsx'
import { ServiceGoalsFields } from '#client/crm/operations/shared/ServiceGoalsFields.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { noServiceGoals, type ServiceGoalsDraft, serviceQueueGoalsBody } from '#common/crm/operations/serviceGoals.ts'

interface QueueEditorProps {
  /** Missing for a new one. */
  queue?: RecordOf<'CrmQueue'>
  onClose: () => void
}

/** What a queue is called, by whose clock its days begin, and how fast its tickets are to be dealt with. */
export default function QueueEditor({ queue, onClose }: QueueEditorProps) {
  const t = useText()
  const { record = queue } = useRecord('CrmQueue', queue?.id)
  const draft = useCrmDraft(
    'CRM_CONFIGURATION',
    {
      name: record?.name ?? '',
      key: record?.key ?? '',
      timezone: record?.timezone ?? browserTimeZone(),
      ...((record?.service_goals ?? noServiceGoals) as ServiceGoalsDraft),
    },
    queue?.id ?? 'queues',
  )
  const { timezone } = draft.fields
  const service_goals = serviceQueueGoalsBody(draft.fields, timezone)
  return (
    <WorkflowDialog
      title={queue ? t('Support queue') : t('Add support queue')}
      record={record}
      draft={draft}
      canSave={!!service_goals}
      configure={input => draft.request.send(configureQueue, { ...input, timezone, service_goals }, input.name)}
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField label={t('Time zone')}>
        <TimeZonePicker value={timezone} onChange={zone => draft.update('timezone', zone)} />
      </FormField>
      <ServiceGoalsFields value={draft.fields} timezone={timezone} onChange={draft.replace} />
    </WorkflowDialog>
  )
}
