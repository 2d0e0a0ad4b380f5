import { Link, useLocation } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/planning/copy.ts'
import { TaskReportingPanel } from '#client/planning/reports/TaskReportingPanel.tsx'
import { isElsewhere, useShellContext } from '#client/shell/shared/ShellContext.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'

/** Who has which work, and whether it will hold what was planned. */
export default function Reports() {
  const t = useText()
  const shell = useShellContext()
  const workspace = shell?.workspace
  const { pathname, search } = useLocation()
  const home = new URLSearchParams(search).get('workspace_id')
  const other = isElsewhere(shell, home) ? shell?.workspaces.find(({ id }) => id === home) : undefined
  return (
    <AppPage data-filters-in-address>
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
      {workspace && other ? (
        <Notice
          tone="info"
          action={
            <Button variant="link" onClick={() => void shell?.openWorkspace(other.id, pathname + search)}>
              {t('Open {0}', other.name)}
            </Button>
          }
        >
          {t('This report is about the work in {0}.', other.name)}
        </Notice>
      ) : workspace ? (
        <TaskReportingPanel key={workspace.id} />
      ) : shell?.isNowhere ? (
        <p>{t('Choose a workspace to view reports.')}</p>
      ) : (
        <PageLoader label={t('Work reports')} />
      )}
    </AppPage>
  )
}
