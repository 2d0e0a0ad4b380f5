import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/dashboards/board/copy.ts'
import { SimpleWidgetCard } from '#client/dashboards/board/SimpleWidgetCard.tsx'
import { shownWidgets } from '#client/dashboards/board/widgetKinds.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { fillRowWidgets, type SimplePage } from '#common/dashboards/simple/widgets.ts'

/** The widgets of a page, as far as its owner may have them. */
export function SimpleWidgetGrid({ page }: { page: SimplePage }) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const access = useWorkspaceAccess()
  const widgets = page.hidden ? [] : shownWidgets(page.widgets, access)
  if (!widgets.length) return
  const filling = fillRowWidgets(widgets, isPhone)
  return (
    <section aria-label={t('Widgets')} className="widget-grid">
      {widgets.map(widget => (
        <SimpleWidgetCard key={widget.id} widget={widget} page={page} fillsRow={filling.has(widget.id)} />
      ))}
    </section>
  )
}
