import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { TaskDetailSideDock } from '#client/ui/loaders/taskDetailLayout.ts'
import { directionOf } from '#common/core/text/language.ts'

/** A press that trembles is no drag. */
const tremblePx = 6

interface Drag {
  pointerId: number
  panel: HTMLElement
  startX: number
  left: number
  width: number
  hasMoved: boolean
}

/** Drags the panel beside the page to the other side. The arrows do the same. */
export function SidePanelHandle({ onDock }: { onDock: (side: TaskDetailSideDock) => void }) {
  const t = useText()
  const { language } = useLanguage()
  const drag = useRef<Drag>(null)

  // "right" is where a line ends, as everything else here turns round with the language.
  const dock = (isRight: boolean) => onDock(isRight === (directionOf(language) === 'ltr') ? 'right' : 'left')

  function begin(event: PointerEvent<HTMLElement>) {
    if (!event.isPrimary || event.button !== 0) return
    event.preventDefault()
    event.currentTarget.setPointerCapture(event.pointerId)
    const panel = event.currentTarget.closest<HTMLElement>('[role=dialog]')!
    const { left, width } = panel.getBoundingClientRect()
    drag.current = { pointerId: event.pointerId, panel, startX: event.clientX, left, width, hasMoved: false }
  }

  function move(event: PointerEvent) {
    const now = drag.current
    if (now?.pointerId !== event.pointerId) return
    const distance = event.clientX - now.startX
    if (!now.hasMoved && Math.abs(distance) < tremblePx) return
    now.hasMoved = true
    now.panel.dataset.taskPanelDragging = 'true'
    const left = Math.min(Math.max(now.left + distance, 0), window.innerWidth - now.width)
    now.panel.style.setProperty('--task-side-panel-drag-x', `${Math.round(left - now.left)}px`)
  }

  function end(event: PointerEvent, isCancelled = false) {
    const now = drag.current
    if (now?.pointerId !== event.pointerId) return
    drag.current = null
    const { left, width } = now.panel.getBoundingClientRect()
    if (now.hasMoved && !isCancelled) dock(left + width / 2 >= window.innerWidth / 2)
    now.panel.style.removeProperty('--task-side-panel-drag-x')
    delete now.panel.dataset.taskPanelDragging
  }

  function dockByKey(event: KeyboardEvent) {
    const isRight = { ArrowLeft: false, Home: false, ArrowRight: true, End: true }[event.key]
    if (isRight === undefined) return
    event.preventDefault()
    dock(isRight)
  }

  return (
    <RiridaIconButton
      label={t('Move the panel to the other side')}
      onPointerDown={begin}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={event => end(event, true)}
      onKeyDown={dockByKey}
      className="task-side-handle"
    >
      <RiridaGrip size={16} />
    </RiridaIconButton>
  )
}
