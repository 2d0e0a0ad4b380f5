import { useMemo, useSyncExternalStore } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useText } from '#client/forms/responses/copy.ts'
import { openInbox } from '#client/forms/responses/openInbox.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'

/** What has come in last for the person's forms. */
export default function FormsWidget({ rows }: WidgetProps) {
  const t = useText()
  const momentLabel = useMomentLabel()
  const { workspace } = useWorkspaceAccess()
  const inbox = useMemo(() => openInbox({ workspace_id: workspace?.id ?? '' }), [workspace?.id])
  const { answer, error } = useSyncExternalStore(inbox.subscribe, inbox.getSnapshot)
  return (
    <WidgetContent
      from={{ isLoading: !answer && !error, error: answer ? null : error, reload: inbox.reload }}
      isFilled={!!answer?.items.length}
      empty={t('No responses yet')}
    >
      {answer?.items.slice(0, rows).map(({ id, subject, form_name, created_date }) => (
        <WidgetRow
          key={id}
          to={createPageUrl('FormResponseViewer', { response_id: id })}
          mark={<RiridaForms size={16} />}
          title={subject || form_name}
          detail={momentLabel(created_date)}
        />
      ))}
    </WidgetContent>
  )
}
