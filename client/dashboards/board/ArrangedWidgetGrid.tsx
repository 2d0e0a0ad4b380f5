import { type KeyboardEvent, memo, type PointerEvent, type ReactNode, useState } from 'react'
import { flushSync } from 'react-dom'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/board/copy.ts'
import { moveByPointer, resizeByPointer } from '#client/dashboards/board/holdWidget.ts'
import { SimpleWidgetCard } from '#client/dashboards/board/SimpleWidgetCard.tsx'
import { useSizeNames } from '#client/dashboards/board/useSizeNames.ts'
import { shownWidgets, useWidgetHeads } from '#client/dashboards/board/widgetKinds.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { runMotion } from '#client/ui/motion/runMotion.ts'
import { toPageUnits } from '#client/ui/viewport/pageZoom.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { directionOf } from '#common/core/text/language.ts'
import {
  effectiveWidgetSize,
  fillRowWidgets,
  moveWidget,
  resizeWidget,
  type SimpleWidgetItem,
  type WidgetSize,
} from '#common/dashboards/simple/widgets.ts'

type Change = (change: (now: SimpleWidgetItem[]) => SimpleWidgetItem[]) => void

// Both functions have to stay the same, as a setter of `useState` does: else every widget is drawn anew with each step.
interface ArrangedWidgetGridProps {
  widgets: SimpleWidgetItem[]
  onChange: Change
  /** Opens the settings of one. */
  onSettings: (widget: SimpleWidgetItem) => void
  /** Stands after the last widget. */
  children?: ReactNode
}

/** The widgets of a page while their owner moves them, with the pointer or with the keyboard, makes them larger or removes them. */
export function ArrangedWidgetGrid({ widgets, onChange, onSettings, children }: ArrangedWidgetGridProps) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const shown = shownWidgets(widgets, useWorkspaceAccess())
  const filling = fillRowWidgets(shown, isPhone)
  return (
    <section aria-label={t('Widgets')} className="widget-grid">
      {shown.map((widget, at) => (
        <ArrangedWidget
          key={widget.id}
          widget={widget}
          isPhone={isPhone}
          fillsRow={filling.has(widget.id)}
          before={shown[at - 1]?.id}
          after={shown[at + 1]?.id}
          onChange={onChange}
          onSettings={onSettings}
        />
      ))}
      {children}
    </section>
  )
}

interface ArrangedWidgetProps {
  widget: SimpleWidgetItem
  isPhone: boolean
  fillsRow: boolean
  /** Its neighbours. */
  before?: string
  after?: string
  onChange: Change
  onSettings: (widget: SimpleWidgetItem) => void
}

const steps: Record<string, [across: number, down: number]> = {
  ArrowRight: [1, 0],
  ArrowLeft: [-1, 0],
  ArrowDown: [0, 1],
  ArrowUp: [0, -1],
}
const within = (value: number, most: number) => Math.min(most, Math.max(1, value))
const placeOf = (element: Element) => element.closest<HTMLElement>('[data-widget-place]')!

const ArrangedWidget = memo(function ArrangedWidget(props: ArrangedWidgetProps) {
  const { widget, isPhone, fillsRow, before, after, onChange, onSettings } = props
  const { id } = widget
  const t = useText()
  const { language } = useLanguage()
  const nameSize = useSizeNames(isPhone)
  const { title } = useWidgetHeads()(widget)
  const [held, setHeld] = useState<'moved' | 'resized' | null>(null)
  const size = effectiveWidgetSize(widget, isPhone)
  const resize = (to: WidgetSize) =>
    onChange(now => now.map(each => (each.id === id ? resizeWidget(each, to, isPhone) : each)))

  function move(event: PointerEvent<HTMLElement>) {
    const isOnTile = event.currentTarget.dataset.widgetPlace === id
    if (event.button || !event.isPrimary) return
    if (
      isOnTile &&
      (event.pointerType === 'touch' || (event.target as Element).closest('button, a, input, select, [role=button]'))
    )
      return
    const place = placeOf(event.currentTarget)
    const card = place.firstElementChild as HTMLElement
    moveByPointer(event.nativeEvent, place, {
      start: () => setHeld('moved'),
      drop: target => target && flushSync(() => onChange(now => moveWidget(now, id, target))),
      end: () => {
        const from = card.getBoundingClientRect()
        card.style.transform = ''
        flushSync(() => setHeld(null))
        const to = card.getBoundingClientRect()
        runMotion(card, { x: toPageUnits(from.left - to.left), y: toPageUnits(from.top - to.top) }, { x: 0, y: 0 })
      },
    })
  }
  function startResizing(event: PointerEvent<HTMLElement>) {
    if (event.button || !event.isPrimary) return
    event.stopPropagation()
    setHeld('resized')
    resizeByPointer(event.nativeEvent, placeOf(event.currentTarget), {
      size,
      isPhone,
      resize,
      end: () => setHeld(null),
    })
  }

  function stepOf(event: KeyboardEvent) {
    const step = steps[event.key]
    if (!step || event.altKey || event.ctrlKey || event.metaKey) return
    event.preventDefault()
    return [directionOf(language) === 'rtl' ? -step[0] : step[0], step[1]] as const
  }
  function moveByKey(event: KeyboardEvent<HTMLElement>) {
    const step = stepOf(event)
    const target = step && (step[0] + step[1] > 0 ? after : before)
    if (!target) return
    flushSync(() => onChange(now => moveWidget(now, id, target)))
    event.currentTarget.focus() // some browsers lose it while the widget changes its place
    placeOf(event.currentTarget).scrollIntoView({ block: 'nearest' })
  }
  function resizeByKey(event: KeyboardEvent) {
    const step = stepOf(event)
    if (!step) return
    setHeld('resized')
    resize({ width: within(size.width + step[0], isPhone ? 2 : 3), height: within(size.height + step[1], 3) })
  }

  return (
    <div
      data-widget-place={id}
      data-width={size.width}
      data-height={size.height}
      data-fills={fillsRow}
      data-held={held ?? undefined}
      onPointerDown={move}
    >
      <SimpleWidgetCard
        widget={widget}
        grip={
          <button
            type="button"
            aria-label={t('Move · {0}', title)}
            className="widget-grip rd-touch"
            onPointerDown={move}
            onKeyDown={moveByKey}
          >
            <RiridaGrip size={16} />
          </button>
        }
        tools={
          <span className="widget-tools">
            <RiridaIconButton label={t('Edit · {0}', title)} onClick={() => onSettings(widget)}>
              <RiridaSliders size={16} />
            </RiridaIconButton>
            <RiridaIconButton
              label={t('Remove · {0}', title)}
              onClick={() => onChange(now => now.filter(each => each.id !== id))}
            >
              <RiridaClose size={16} />
            </RiridaIconButton>
          </span>
        }
      >
        <button
          type="button"
          aria-label={t('Resize · {0}', title)}
          className="widget-resizer rd-touch"
          onPointerDown={startResizing}
          onKeyDown={resizeByKey}
          onBlur={() => setHeld(null)}
        />
        <output className="widget-size">{held && nameSize(size)}</output>
      </SimpleWidgetCard>
    </div>
  )
})
