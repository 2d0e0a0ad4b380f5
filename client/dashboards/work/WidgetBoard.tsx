/*
 * Draws the placed widgets in the order of the layout and, while somebody arranges them, the tray
 * that adds more. The layout belongs to the caller; resizing, removing and adding each pass a
 * function to changeLayout that works on the layout of that moment. Figures reach the widgets
 * through the context and each frame as a prop.
 */
import { useRef } from 'react'
import { useText } from '#client/dashboards/work/copy.ts'
import { type Figures, FiguresContext } from '#client/dashboards/work/FiguresContext.ts'
import { WidgetFrame } from '#client/dashboards/work/WidgetFrame.tsx'
import { widgetKinds } from '#client/dashboards/work/widgetKinds.tsx'
import { type DashboardWidgetInstance, newWidget } from '#client/dashboards/work/widgetLayout.ts'
import { WidgetTray } from '#client/dashboards/work/WidgetTray.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { EmptyListDrawing } from '#client/ui/kit/drawings.tsx'

interface WidgetBoardProps {
  /** Null until they are there. */
  figures: Figures | null
  layout: readonly DashboardWidgetInstance[]
  changeLayout: (next: (now: DashboardWidgetInstance[]) => DashboardWidgetInstance[]) => void
  isArranging: boolean
  onArrange: () => void
}

/** The widgets that somebody has placed. */
export function WidgetBoard({ figures, layout, changeLayout, isArranging, onArrange }: WidgetBoardProps) {
  const t = useText()
  // The id of a widget just added that has not been scrolled to yet, or "". A ref, because
  // changing it need not draw anything.
  const added = useRef('')
  // A widget whose type has no kind is left out of the drawing but stays in the layout. The empty
  // state therefore goes by what is shown, not by the length of the layout.
  const shown = layout.flatMap(widget => {
    const kind = widgetKinds.find(({ id }) => id === widget.type)
    return kind ? { widget, kind } : []
  })
  const arrange = ({ instanceId: id }: DashboardWidgetInstance) => ({
    resize: (size: DashboardWidgetInstance['size']) =>
      changeLayout(now => now.map(each => (each.instanceId === id ? { ...each, size } : each))),
    remove: () => changeLayout(now => now.filter(({ instanceId }) => instanceId !== id)),
  })
  function add(type: string, size: DashboardWidgetInstance['size']) {
    const widget = newWidget(type, size)
    // Has to be set before the layout changes, since showAdded compares it with the frame as soon
    // as that is mounted.
    added.current = widget.instanceId
    changeLayout(now => [...now, widget])
  }
  /** The tray lies over the end of the board, where a new widget comes. */
  function showAdded(frame: HTMLElement | null) {
    // React may call this again on later renders, with null and then with the frame. Clearing the
    // id after the first match keeps the board from scrolling again each time.
    if (!frame || frame.dataset.widget !== added.current) return
    added.current = ''
    frame.scrollIntoView({ block: 'nearest' })
  }
  return (
    <>
      <FiguresContext value={figures}>
        <div className="dash-widgets">
          {shown.map(({ widget, kind }) => (
            <WidgetFrame
              key={widget.instanceId}
              ref={showAdded}
              widget={widget}
              kind={kind}
              figures={figures}
              arrange={isArranging ? arrange(widget) : undefined}
            />
          ))}
        </div>
      </FiguresContext>
      {!shown.length && (
        <AppEmptyState
          illustration={<EmptyListDrawing />}
          title={t('Your dashboard is empty')}
          description={t('Choose the numbers that you want to see every day.')}
          action={!isArranging && <Button onClick={onArrange}>{t('Add a widget')}</Button>}
        />
      )}
      {isArranging && <WidgetTray isWide={figures?.isWide ?? true} add={add} />}
    </>
  )
}
