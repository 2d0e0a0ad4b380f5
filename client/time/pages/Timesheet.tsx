import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/time/timesheet/copy.ts'
import { TimesheetView } from '#client/time/timesheet/TimesheetView.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** How long people have worked on what, and what that earns. */
export default function Timesheet() {
  const t = useText()
  const workspace = useShellContext()?.workspace
  const { loading } = useWorkspaceAccess()
  return (
    <AppPage>
      {workspace && !loading ? (
        <TimesheetView key={workspace.id} workspaceId={workspace.id} />
      ) : (
        <PageLoader label={t('Timesheet')} />
      )}
    </AppPage>
  )
}
