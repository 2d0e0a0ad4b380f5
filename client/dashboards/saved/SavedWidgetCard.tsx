import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { entities } from '#client/core/data/entities.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { UncountedWidget } from '#client/dashboards/saved/UncountedWidget.tsx'
import { useWidgetResult } from '#client/dashboards/saved/useWidgetResult.ts'
import { WidgetResultView } from '#client/dashboards/saved/WidgetResultView.tsx'
import { PinToDashboard } from '#client/dashboards/shared/PinToDashboard.tsx'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { RiridaPanel } from '#client/ui/kit/RiridaPanel.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The titles with which a workspace begins. */
const firstTitles = ['Tasks by status', 'Tasks by priority', 'Tasks by person'] as const

/** One figure of a saved dashboard, counted for whoever looks, and again when the work changes. */
export function SavedWidgetCard({ widget }: { widget: RecordOf<'DashboardWidget'> }) {
  const t = useText()
  const { user } = useAuth()
  const { isAdminLike, isOwner } = useWorkspaceAccess()
  const { confirmRemoval } = useRemovalConfirmation()
  const { id, query_json, type, created_by } = widget
  const { counted, error, reload } = useWidgetResult(id, query_json)
  const first = firstTitles.find(title => title === widget.title)
  const title = first ? t(first) : widget.title

  async function remove() {
    if (!(await confirmRemoval(title, t('Everybody in the workspace loses it.')))) return
    try {
      await entities.DashboardWidget.delete(id)
    } catch (failure) {
      toast({ title: localizeUiError(failure), variant: 'destructive' })
    }
  }

  return (
    <RiridaPanel aria-label={title}>
      <header className="mb-sm flex items-center justify-between gap-sm">
        <h2 className="me-auto min-w-0 type-h3">
          <bdi>{title}</bdi>
        </h2>
        <PinToDashboard
          iconOnly
          source={{ savedWidget: { app: 'home', dashboardId: widget.dashboard_id, widgetId: id } }}
          title={title}
        />
        {(isAdminLike || isOwner || created_by === user?.email) && (
          <RiridaIconButton label={t('Delete widget')} onClick={remove}>
            <RiridaTrash size={16} />
          </RiridaIconButton>
        )}
      </header>
      {counted ? (
        <WidgetResultView type={type} title={title} query={query_json} result={counted} />
      ) : error ? (
        <UncountedWidget error={error} reload={reload} />
      ) : (
        <Skeleton className="h-[180px] rounded-lg" aria-label={t('Loading widget')} />
      )}
    </RiridaPanel>
  )
}
