import { useSearchParams } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { openAddWidget } from '#client/dashboards/saved/openAddWidget.ts'
import { SavedWidgetCard } from '#client/dashboards/saved/SavedWidgetCard.tsx'
import { DashboardTabs } from '#client/dashboards/shared/DashboardTabs.tsx'
import { FocusModeDialog } from '#client/focus/shared/FocusModeDialog.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'

const MOST_WIDGETS = 500

/** Figures that are the same for a whole workspace. */
export default function DashboardView() {
  const t = useText()
  const today = useToday()
  const { formatDate } = useDates()
  const [address] = useSearchParams()
  const { canAccessApp } = useWorkspaceAccess()
  const { records, isLoading, error, reload } = useRecords('Dashboard', { sort: 'name' })
  const wanted = address.get('id') ?? address.get('dashboard_id')
  const dashboard = wanted ? records.find(({ id }) => id === wanted) : records[0]
  const widgets = useRecords(
    'DashboardWidget',
    dashboard ? { query: { dashboard_id: dashboard.id }, sort: '-created_date', limit: MOST_WIDGETS } : null,
  )
  // Figures about customers are only for those who use the CRM.
  const shown = widgets.records.filter(({ query_json }) => query_json.entity === 'TASK' || canAccessApp('crm'))
  if (isLoading || (dashboard && widgets.isLoading)) return <ContentSkeleton />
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

  const addButton = (
    <Button onClick={() => openAddWidget({ dashboardId: dashboard.id })}>
      <RiridaPlus size={16} />
      {t('Add widget')}
    </Button>
  )
  return (
    <AppPage className="dash">
      <AppPageHeader
        eyebrow={formatDate(today, { weekday: 'long', day: 'numeric', month: 'long' })}
        title={t('Dashboards')}
        actions={
          <>
            <FocusModeDialog />
            {widgets.records.length > 0 && addButton}
          </>
        }
      />
      <DashboardTabs current={dashboard.id} />
      {shown.length > 0 && (
        <div className="saved-widgets">
          {shown.map(widget => (
            <SavedWidgetCard key={widget.id} widget={widget} />
          ))}
        </div>
      )}
      {!shown.length && widgets.records.length > 0 && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('These figures are about customers')}
          description={t('Those who use the CRM see them here.')}
        />
      )}
      {!widgets.records.length && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('No widgets yet')}
          description={t('Add your first widget to turn this dashboard into a live operating surface.')}
          action={addButton}
        />
      )}
      <p className="saved-widget-note">
        {t('Everybody in the workspace has these figures. Each person sees what they may open.')}
      </p>
      {widgets.records.length >= MOST_WIDGETS && (
        <p className="saved-widget-note">{t('Showing the 500 most recent widgets.')}</p>
      )}
    </AppPage>
  )
}
