import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { DashboardTabs } from '#client/dashboards/shared/DashboardTabs.tsx'
import { SavedDashboard } from '#client/dashboards/shared/SavedDashboard.tsx'
import { FocusModeDialog } from '#client/focus/shared/FocusModeDialog.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { isOfWorkspace } from '#common/dashboards/saved/isOfWorkspace.ts'

/** Figures that are the same for a whole workspace. */
export default function DashboardView() {
  const t = useText()
  const today = useToday()
  const { formatDate } = useDates()
  const [address] = useSearchParams()
  const { records, isLoading, error, reload } = useRecords('Dashboard', { sort: 'name' })
  const wanted = address.get('id') ?? address.get('dashboard_id')
  const dashboards = records.filter(isOfWorkspace)
  const dashboard = wanted ? dashboards.find(({ id }) => id === wanted) : dashboards[0]
  if (isLoading) return <PageLoader page />
  if (!dashboard)
    return (
      <AppPage>
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('Dashboard not found')}
          description={t('This workspace view could not be loaded.')}
          action={error ? <Notice onRetry={reload}>{t('This workspace view could not be loaded.')}</Notice> : undefined}
        />
      </AppPage>
    )
  return (
    <AppPage className="dash">
      <SavedDashboard
        key={dashboard.id}
        dashboard={dashboard}
        head={addButton => (
          <>
            <AppPageHeader
              eyebrow={formatDate(today, { weekday: 'long', day: 'numeric', month: 'long' })}
              title={t('Dashboards')}
              actions={
                <>
                  <FocusModeDialog />
                  {addButton}
                </>
              }
            />
            <DashboardTabs current={dashboard.id} />
          </>
        )}
      />
    </AppPage>
  )
}
