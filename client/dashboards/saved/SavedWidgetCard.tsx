import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { entities } from '#client/core/data/entities.ts'
import { downloadBlob } from '#client/core/files/downloads.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { UncountedWidget } from '#client/dashboards/saved/UncountedWidget.tsx'
import { useWidgetGroups } from '#client/dashboards/saved/useWidgetGroups.ts'
import { useWidgetResult } from '#client/dashboards/saved/useWidgetResult.ts'
import { WidgetResultView, type WidgetView, widgetViews } from '#client/dashboards/saved/WidgetResultView.tsx'
import { openPin } from '#client/dashboards/shared/openPin.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { BYTE_ORDER_MARK, toCsvText } from '#common/core/toCsvText.ts'

/** The titles with which a workspace begins. */
const firstTitles = ['Tasks by status', 'Tasks by priority', 'Tasks by person'] as const

const sayWhy = (failure: unknown) => toast({ title: localizeUiError(failure), variant: 'destructive' })

interface SavedWidgetCardProps {
  widget: RecordOf<'DashboardWidget'>
  /** To which a pin of it leads back. */
  app: 'home' | 'crm'
}

/** One figure of a saved dashboard, counted for whoever looks, and again when the work changes. */
export function SavedWidgetCard({ widget, app }: SavedWidgetCardProps) {
  const t = useText()
  const { user } = useAuth()
  const { isAdminLike, isOwner } = useWorkspaceAccess()
  const { enabled: hasPins } = useSimpleView()
  const { confirmRemoval } = useRemovalConfirmation()
  const { id, query_json, type, created_by } = widget
  const { counted, error, reload } = useWidgetResult(id, query_json)
  const groups = useWidgetGroups(query_json, counted)
  const [view, setView] = useState<WidgetView>()
  const first = firstTitles.find(title => title === widget.title)
  const title = first ? t(first) : widget.title
  const isChart = type === 'PIE_CHART' || type === 'BAR_CHART'
  const canDelete = isAdminLike || isOwner || created_by === user?.email
  const names: Record<WidgetView, string> = {
    bar: t('Bars'),
    line: t('Line'),
    area: t('Area'),
    donut: t('Ring'),
    table: t('Table'),
  }

  async function remove() {
    if (await confirmRemoval(title, t('Everybody in the workspace loses it.')))
      await entities.DashboardWidget.delete(id).catch(sayWhy)
  }
  function save() {
    const lines = [[t('Group'), t('Count')], ...groups.map(({ name, value }) => [name, String(value)])]
    const file = new Blob([BYTE_ORDER_MARK + toCsvText(lines)], { type: 'text/csv;charset=utf-8;' })
    return downloadBlob(file, 'dashboard-chart.csv').catch(sayWhy)
  }

  return (
    <section aria-label={title} className="saved-widget">
      <header>
        <h2>
          <bdi>{title}</bdi>
        </h2>
        {(isChart || hasPins || canDelete) && (
          <DropdownMenu>
            <DropdownMenuTrigger>
              <RiridaIconButton label={t('Actions for {0}', title)} className="saved-widget-more">
                <RiridaMore size={16} />
              </RiridaIconButton>
            </DropdownMenuTrigger>
            <DropdownMenuContent align="end">
              {isChart && (
                <>
                  <DropdownMenuLabel>{t('Chart view')}</DropdownMenuLabel>
                  <DropdownMenuRadioGroup
                    value={view ?? (type === 'PIE_CHART' ? 'donut' : 'bar')}
                    onValueChange={next => setView(next as WidgetView)}
                  >
                    {widgetViews.map(each => (
                      <DropdownMenuRadioItem key={each} value={each}>
                        {names[each]}
                      </DropdownMenuRadioItem>
                    ))}
                  </DropdownMenuRadioGroup>
                  <DropdownMenuSeparator />
                  <DropdownMenuItem disabled={!groups.length} onSelect={() => void save()}>
                    <RiridaDownload size={16} />
                    {t('Export chart data')}
                  </DropdownMenuItem>
                </>
              )}
              {hasPins && (
                <DropdownMenuItem
                  onSelect={() => {
                    const savedWidget = { app, dashboardId: widget.dashboard_id, widgetId: id }
                    openPin({ source: { savedWidget }, title })
                  }}
                >
                  <RiridaPin size={16} />
                  {t('Pin')}
                </DropdownMenuItem>
              )}
              {canDelete && (
                <DropdownMenuItem tone="danger" onSelect={() => void remove()}>
                  <RiridaTrash size={16} />
                  {t('Delete widget')}
                </DropdownMenuItem>
              )}
            </DropdownMenuContent>
          </DropdownMenu>
        )}
      </header>
      {counted ? (
        <WidgetResultView type={type} view={view} title={title} query={query_json} result={counted} groups={groups} />
      ) : error ? (
        <UncountedWidget error={error} reload={reload} />
      ) : (
        <Skeleton className="h-[180px] rounded-lg" aria-label={t('Loading widget')} />
      )}
    </section>
  )
}
