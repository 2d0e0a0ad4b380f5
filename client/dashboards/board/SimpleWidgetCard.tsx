import './board.css'
import '#client/ui/kit/RiridaIconButton.css'
import { type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { ErrorBoundary } from '#client/core/crashes/ErrorBoundary.tsx'
import { useText } from '#client/dashboards/board/copy.ts'
import { findWidgetDrawing, useWidgetHeads } from '#client/dashboards/board/widgetKinds.ts'
import { RiridaArrowUpRight } from '#client/ui/icons/RiridaArrowUpRight.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { UnreadWidget, WaitingWidget } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetCountPlace } from '#client/ui/widgets/WidgetCount.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { effectiveWidgetSize, type SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

interface SimpleWidgetCardProps {
  widget: SimpleWidgetItem
  /** The page on which it stands. */
  page?: { id: string }
  /** It shows what it would be like, and nobody can press anything in it. */
  isPreview?: boolean
  /** Takes the place of its icon and of the way into its application. */
  grip?: ReactNode
  tools?: ReactNode
  /** Takes the rest of its row. */
  fillsRow?: boolean
  children?: ReactNode
}

const rowsOf = [1, 1, 3, 6]

/** A window into one of the applications, or a pinned chart or report. */
export function SimpleWidgetCard(props: SimpleWidgetCardProps) {
  const { widget, page, grip, tools, isPreview = !!tools, fillsRow, children } = props
  const t = useText()
  const isPhone = usePhoneLayout()
  const [countPlace, setCountPlace] = useState<Element | null>(null)
  const { kind, title, app, icon: Icon, address } = useWidgetHeads()(widget, page)
  const { width, height } = effectiveWidgetSize(widget, isPhone)
  return (
    <section
      aria-label={title}
      className="widget-card"
      data-kind={kind}
      data-widget={widget.id}
      data-width={width}
      data-height={height}
      data-fills={fillsRow}
      data-preview={isPreview}
    >
      <header>
        {grip ?? <Icon size={18} title={app === title ? undefined : app} />}
        <h2 dir="auto">{title}</h2>
        <span ref={setCountPlace} />
        {tools}
        {!isPreview && address && (
          <Link to={address} aria-label={t('Open {0}', title)} className="rd-icon-button rd-touch widget-open">
            <RiridaArrowUpRight size={16} className="rtl:-scale-x-100" />
          </Link>
        )}
      </header>
      <div className="widget-body" inert={isPreview}>
        <WidgetCountPlace value={countPlace}>
          <ErrorBoundary name="widget" fallback={(error, retry) => <UnreadWidget error={error} reload={retry} />}>
            <Drawing widget={widget} rows={rowsOf[height] ?? 3} />
          </ErrorBoundary>
        </WidgetCountPlace>
      </div>
      {children}
    </section>
  )
}

const useNothing = () => undefined

function Drawing(props: WidgetProps) {
  const useDrawing = findWidgetDrawing(props.widget) ?? useNothing
  const Widget = useDrawing()?.default
  return Widget ? <Widget {...props} /> : <WaitingWidget />
}
