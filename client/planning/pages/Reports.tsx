import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/planning/copy.ts'
import { TaskReportingPanel } from '#client/planning/reports/TaskReportingPanel.tsx'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** Who has which work, and whether it will hold what was planned. */
export default function Reports() {
  const t = useText()
  const shell = useShellContext()
  const workspace = shell?.workspace
  return (
    <AppPage>
      <AppPageHeader
        eyebrow={workspace && <bdi>{workspace.name}</bdi>}
        title={t('Work reports')}
        actions={
          hasPage('Dashboards') && (
            <Button asChild variant="outline">
              <Link to={createPageUrl('Dashboards')}>
                <RiridaDashboard aria-hidden />
                {t('Dashboard')}
              </Link>
            </Button>
          )
        }
      />
      {workspace ? (
        <TaskReportingPanel key={workspace.id} />
      ) : shell?.isNowhere ? (
        <p>{t('Choose a workspace to view reports.')}</p>
      ) : (
        <PageLoader />
      )}
    </AppPage>
  )
}
