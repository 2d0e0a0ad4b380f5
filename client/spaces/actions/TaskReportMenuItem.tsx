import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/spaces/copy.ts'
import { isElsewhere, useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { PlaceAction } from '#client/ui/sidebar/PlaceMenu.tsx'

interface TaskReportMenuItemProps {
  kind: 'space' | 'folder' | 'list'
  id: string
  workspaceId: string | null | undefined
}

/** Leads to what has become of the tasks in a place. */
export function TaskReportMenuItem({ kind, id, workspaceId }: TaskReportMenuItemProps) {
  const t = useText()
  const navigate = useNavigate()
  const shell = useShellContext()
  if (!workspaceId || !id || !hasPage('Reports')) return
  const address = createPageUrl('Reports', { report_scope: kind, report_id: id, workspace_id: workspaceId })
  return (
    <PlaceAction
      icon={RiridaBarChart}
      label={t('Task report')}
      data-work-report-action={kind}
      onSelect={() =>
        isElsewhere(shell, workspaceId) ? shell!.openWorkspace(workspaceId, address) : navigate(address)
      }
    />
  )
}
