import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useText } from '#client/dashboards/board/copy.ts'
import { SimpleWidgetCard } from '#client/dashboards/board/SimpleWidgetCard.tsx'
import { shownWidgets } from '#client/dashboards/board/widgetKinds.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import {
  effectiveWidgetSize,
  fillRowWidgets,
  type SimplePage,
  type SimpleWidgetItem,
} from '#common/dashboards/simple/widgets.ts'

/** The widgets of a page, as far as its owner may have them. */
export function SimpleWidgetGrid({ page }: { page: SimplePage }) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const access = useWorkspaceAccess()
  const widgets = page.hidden ? [] : access.loading ? page.widgets : shownWidgets(page.widgets, access)
  if (!widgets.length) return
  const filling = fillRowWidgets(widgets, isPhone)
  return (
    <section aria-label={t('Widgets')} className="widget-grid">
      {widgets.map(widget =>
        access.loading ? (
          <KeptPlace key={widget.id} widget={widget} isPhone={isPhone} fillsRow={filling.has(widget.id)} />
        ) : (
          <SimpleWidgetCard key={widget.id} widget={widget} page={page} fillsRow={filling.has(widget.id)} />
        ),
      )}
    </section>
  )
}

interface KeptPlaceProps {
  widget: SimpleWidgetItem
  isPhone: boolean
  fillsRow: boolean
}

/** Until it is known what the person may have, nothing shows, and what stands below keeps its place. */
function KeptPlace({ widget, isPhone, fillsRow }: KeptPlaceProps) {
  const { width, height } = effectiveWidgetSize(widget, isPhone)
  return <div data-width={width} data-height={height} data-fills={fillsRow} />
}
