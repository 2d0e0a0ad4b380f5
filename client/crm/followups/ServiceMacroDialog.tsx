import { RequestedRuleDialog } from '#client/crm/automations/shared/RequestedRuleDialog.tsx'
import { useText } from '#client/crm/followups/copy.ts'
import { applyServiceMacro, listServiceMacros } from '#client/crm/followups/data.ts'

interface ServiceMacroDialogProps {
  record_id: string
  /** What the ticket is called. */
  title: string
  onClose: () => void
}

/** Does several things with a ticket that somebody has put together for such tickets. */
export default function ServiceMacroDialog({ record_id, ...props }: ServiceMacroDialogProps) {
  const t = useText()
  return (
    <RequestedRuleDialog
      record_id={record_id}
      family="MACRO_RUN"
      read={async () => (await listServiceMacros({ record_id, __fresh: true })).macros}
      begin={(request, { id, revision, name }) =>
        request.send(applyServiceMacro, { record_id, macro_id: id, revision }, name)
      }
      words={{
        title: t('Service macros'),
        choice: t('Service macro'),
        choose: t('Choose an enabled macro'),
        save: t('Apply reviewed macro'),
      }}
      {...props}
    />
  )
}
