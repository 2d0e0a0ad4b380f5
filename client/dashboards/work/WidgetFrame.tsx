/*
 * Puts a widget's title, count and tools around the body that its kind draws. The kind supplies
 * the words, the count and the drawing, the figures supply the rows, and arrange decides whether
 * the header offers tools or a link. Until the figures are there, a waiting widget fills the body.
 */
import type { Ref } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import type { Figures } from '#client/dashboards/work/FiguresContext.ts'
import { SizeChoice } from '#client/dashboards/work/SizeChoice.tsx'
import { roomOf, type WidgetKind } from '#client/dashboards/work/widgetKinds.tsx'
import type { DashboardWidgetInstance, DashboardWidgetSize } from '#client/dashboards/work/widgetLayout.ts'
import { WaitingWidget } from '#client/dashboards/work/widgets/WaitingWidget.tsx'
import { RiridaArrowRight } from '#client/ui/icons/RiridaArrowRight.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface WidgetFrameProps {
  /**
   * Gets the section element, whose data-widget attribute lets WidgetBoard recognise the widget it
   * has just added.
   */
  ref?: Ref<HTMLElement>
  widget: DashboardWidgetInstance
  kind: WidgetKind
  /** Null until they are there. */
  figures: Figures | null
  /** While somebody arranges the dashboard. */
  arrange?: { resize: (size: DashboardWidgetSize) => void; remove: () => void }
}

/** A widget under its title. */
export function WidgetFrame({ ref, widget, kind, figures, arrange }: WidgetFrameProps) {
  const t = useText()
  const { size } = widget
  const isWide = figures?.isWide ?? true
  // Somebody who sees only their own work gets the kind's own title where it has one. Without
  // figures the wide title stands, so the title can change once they arrive.
  const title = t((!isWide && kind.own?.title) || kind.title)
  // Empty without figures or for a kind that counts nothing; a count of 0 is not shown either. A
  // count of 1 takes the words in "one", a count of 2 those in "more".
  const counted = figures && kind.count?.(figures.rows)
  // While arranged, the body is inert, so that its links and buttons take neither clicks nor
  // focus, and the tools stand in place of the link. Otherwise the link appears only if the kind
  // leads to a page that the registry has.
  return (
    <section
      ref={ref}
      aria-label={title}
      className="dash-widget"
      data-widget={widget.instanceId}
      data-widget-size={size}
      data-arranged={!!arrange}
    >
      <header>
        <h2>{title}</h2>
        {!!counted?.count && <small>{t(counted.count === 1 ? counted.one : counted.more, counted.count)}</small>}
        {arrange ? (
          <div className="dash-widget-tools">
            <SizeChoice of={title} value={size} onChange={arrange.resize} />
            <RiridaIconButton label={t('Remove {0}', title)} onClick={arrange.remove}>
              <RiridaTrash size={14} />
            </RiridaIconButton>
          </div>
        ) : (
          kind.leadsTo &&
          hasPage(kind.leadsTo) && (
            <Link to={createPageUrl(kind.leadsTo)} className="dash-widget-link rd-touch">
              <span>{kind.leadsTo === 'Calendar' ? t('View calendar') : t('View tasks')}</span>
              <RiridaArrowRight size={14} className="rtl:-scale-x-100" aria-hidden />
            </Link>
          )
        )}
      </header>
      <div className="dash-widget-body" inert={!!arrange}>
        {figures ? kind.draw(roomOf(size), isWide) : <WaitingWidget />}
      </div>
    </section>
  )
}
