import { AutomationsOverview } from '#client/automations/overview/AutomationsOverview.tsx'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** What happens by itself in the workspace. */
export default function Automations() {
  const shell = useShellContext()
  const workspace = shell?.workspace
  // Nothing that was chosen in one workspace or by one person is left for another.
  return workspace ? (
    <AutomationsOverview key={`${shell.user.id}:${workspace.id}`} workspace={workspace} />
  ) : (
    <PageLoader variant="rows" />
  )
}
