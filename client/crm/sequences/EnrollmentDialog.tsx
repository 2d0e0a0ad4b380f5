import { RequestedRuleDialog } from '#client/crm/automations/shared/RequestedRuleDialog.tsx'
import { useText } from '#client/crm/sequences/copy.ts'
import { enrollLead, listSequences } from '#client/crm/sequences/data.ts'

interface EnrollmentDialogProps {
  record_id: string
  /** What the lead is called. */
  title: string
  onClose: () => void
}

export default function EnrollmentDialog({ record_id, ...props }: EnrollmentDialogProps) {
  const t = useText()
  return (
    <RequestedRuleDialog
      record_id={record_id}
      family="SEQUENCE_ENROLLMENT"
      read={() => listSequences({ record_id, __fresh: true })}
      begin={(request, { id, revision, name }) =>
        request.send(enrollLead, { record_id, sequence_id: id, revision }, name)
      }
      words={{
        title: t('Enrol this lead'),
        choice: t('Sequence'),
        choose: t('Choose a sequence'),
        save: t('Enrol'),
      }}
      {...props}
    />
  )
}
