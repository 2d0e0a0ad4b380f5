import type { ReactNode } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { openAddWidget } from '#client/dashboards/saved/openAddWidget.ts'
import { SavedWidgetCard } from '#client/dashboards/saved/SavedWidgetCard.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { WidgetSource } from '#common/dashboards/saved/widgetQuery.ts'

const MOST_WIDGETS = 500

interface SavedDashboardProps {
  dashboard: RecordOf<'Dashboard'>
  /** What a new widget counts, unless somebody says otherwise. */
  defaultSource?: WidgetSource
  /** In which it adds up amounts. */
  defaultCurrency?: string
  /** What stands above the figures. While there are none, the way to the first is not there, but below. */
  head: (addButton: ReactNode) => ReactNode
}

/** Figures that are the same for a whole workspace, each as far as the person may see what it counts. */
export function SavedDashboard(props: SavedDashboardProps) {
  const { dashboard, defaultSource, defaultCurrency, head } = props
  const { id, source_type } = dashboard
  const t = useText()
  const { canAccessApp } = useWorkspaceAccess()
  const { records, isLoading, error, reload } = useRecords('DashboardWidget', {
    query: { dashboard_id: id },
    sort: '-created_date',
    limit: MOST_WIDGETS,
  })
  // Figures about customers are only for those who use the CRM.
  const shown = records.filter(({ query_json }) => query_json.entity === 'TASK' || canAccessApp('crm'))
  if (isLoading) return <ContentSkeleton />
  if (error && !records.length)
    return (
      <>
        {head(false)}
        <UnreadRecords error={error} reload={reload} title={t('This workspace view could not be loaded.')} />
      </>
    )

  const addButton = (
    <Button onClick={() => openAddWidget({ dashboardId: id, source: defaultSource, currency: defaultCurrency })}>
      <RiridaPlus size={16} />
      {t('Add widget')}
    </Button>
  )
  return (
    <>
      {head(records.length > 0 && addButton)}
      {shown.length > 0 && (
        <div className="saved-widgets">
          {shown.map(widget => (
            <SavedWidgetCard key={widget.id} widget={widget} app={source_type === 'CRM' ? 'crm' : 'home'} />
          ))}
        </div>
      )}
      {!shown.length && records.length > 0 && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('These figures are about customers')}
          description={t('Those who use the CRM see them here.')}
        />
      )}
      {!records.length && (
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
      {records.length >= MOST_WIDGETS && (
        <p className="saved-widget-note">{t('Showing the 500 most recent widgets.')}</p>
      )}
    </>
  )
}
