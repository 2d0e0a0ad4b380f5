import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { configureQueue } from '#client/crm/configuration/data.ts'
import { WorkflowDialog } from '#client/crm/configuration/WorkflowDialog.tsx'
import { useCrmDraft } from '#client/crm/foundation/shared/requests/useCrmDraft.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

interface QueueEditorProps {
  /** Missing for a new one. */
  queue?: RecordOf<'CrmQueue'>
  onClose: () => void
}

/** What a queue is called, and by whose clock its days begin. */
export default function QueueEditor({ queue, onClose }: QueueEditorProps) {
  const t = useText()
  const { record = queue } = useRecord('CrmQueue', queue?.id)
  const draft = useCrmDraft(
    'CRM_CONFIGURATION',
    { name: record?.name ?? '', key: record?.key ?? '', timezone: record?.timezone ?? browserTimeZone() },
    queue?.id ?? 'queues',
  )
  const { timezone } = draft.fields
  return (
    <WorkflowDialog
      title={queue ? t('Support queue') : t('Add support queue')}
      record={record}
      draft={draft}
      configure={input => draft.request.send(configureQueue, { ...input, timezone }, input.name)}
      onClose={onClose}
    >
      <FormField label={t('Time zone')}>
        <TimeZonePicker value={timezone} onChange={zone => draft.update('timezone', zone)} />
      </FormField>
    </WorkflowDialog>
  )
}
