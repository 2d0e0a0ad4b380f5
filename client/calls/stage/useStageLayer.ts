import { type RefObject, useEffect } from 'react'
import { keepFromDialogs } from '#client/ui/kit/keepFromDialogs.ts'

const COVERED = `.rd-os-shell-frame, body > :is(.rd-scrim, [role='dialog'])`
const MENU = '[data-radix-popper-content-wrapper]'

/**
 * A call may come while somebody fills in a dialog, and people open some while they talk. Large, the call lies over those that
 * were open before it, and they wait as they are; small, it can be used beside them.
 */
export function useStageLayer(stage: RefObject<HTMLElement | null>, isMinimized: boolean) {
  useEffect(() => stayUsable(stage.current!), [stage])
  useEffect(() => {
    if (isMinimized) return
    let uncover = () => {}
    // What closes in this moment, such as the question whether to answer, gives the focus back first.
    const timer = setTimeout(() => (uncover = cover(stage.current!)))
    return () => {
      clearTimeout(timer)
      uncover()
    }
  }, [stage, isMinimized])
}

function stayUsable(stage: HTMLElement) {
  const listening = new AbortController()
  const { signal } = listening
  // A menu of its own closes with a press beside it, as everywhere. The press may just have opened another one.
  let hadMenu = false
  const lookForMenu = () => {
    hadMenu = !!document.querySelector(MENU)
    setTimeout(() => (hadMenu = false))
  }
  window.addEventListener('pointerdown', lookForMenu, { capture: true, signal })
  keepFromDialogs(target => !hadMenu && target instanceof Node && stage.contains(target), signal)
  // Whoever writes keeps the caret while they mute themselves.
  const keepCaret = (event: Event) => {
    if (stage.dataset.minimized === 'true' && (event.target as Element).closest('button')) event.preventDefault()
  }
  stage.addEventListener('mousedown', keepCaret, { signal })
  return () => listening.abort()
}

/** No key reaches what lies below, and afterwards people go on where they were. */
function cover(stage: HTMLElement) {
  const { activeElement: before } = document
  const covered = document.querySelectorAll<HTMLElement>(COVERED)
  for (const element of covered) element.inert = true
  stage.focus()
  const keepOpen = (event: KeyboardEvent) => {
    if (event.key === 'Escape' && stage.contains(event.target as Node)) event.preventDefault()
  }
  if (covered.length > 1) window.addEventListener('keydown', keepOpen, { capture: true })
  return () => {
    window.removeEventListener('keydown', keepOpen, { capture: true })
    for (const element of covered) element.inert = false
    const { activeElement: now } = document
    if (before instanceof HTMLElement && (now === stage || now === document.body)) before.focus()
  }
}
