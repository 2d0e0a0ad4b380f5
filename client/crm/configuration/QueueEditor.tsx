import { useText } from '#client/crm/configuration/copy.ts'
import { configureQueue } from '#client/crm/configuration/data.ts'
import { DefinitionDialog } from '#client/crm/configuration/shared/DefinitionDialog.tsx'
import { useDefinition } from '#client/crm/configuration/shared/useDefinition.ts'
import { ServiceGoalsFields } from '#client/crm/operations/shared/ServiceGoalsFields.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { TimeZonePicker } from '#client/ui/pickers/TimeZonePicker.tsx'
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
  const definition = useDefinition('CrmQueue', queue, now => ({
    timezone: now?.timezone ?? browserTimeZone(),
    ...(noServiceGoals as ServiceGoalsDraft),
    ...now?.service_goals,
  }))
  const { fields, request } = definition
  const { timezone } = fields
  const service_goals = serviceQueueGoalsBody(fields, timezone)
  return (
    <DefinitionDialog
      title={queue ? t('Support queue') : t('Add support queue')}
      definition={definition}
      canSave={!!service_goals}
      save={input => request.send(configureQueue, { ...input, timezone, service_goals }, input.name)}
      onClose={onClose}
      className="rd-dialog--long md:w-[560px]"
    >
      <FormField label={t('Time zone')}>
        <TimeZonePicker value={timezone} onChange={zone => definition.update('timezone', zone)} />
      </FormField>
      <ServiceGoalsFields value={fields} timezone={timezone} onChange={definition.replace} />
    </DefinitionDialog>
  )
}
