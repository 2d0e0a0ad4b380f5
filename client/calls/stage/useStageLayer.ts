import { type RefObject, useEffect } from 'react'
import { keepFromDialogs } from '#client/ui/kit/keepFromDialogs.ts'

const COVERED = `.rd-os-shell-frame, body > :is(.rd-scrim, [role='dialog'])`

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
  const isSmall = () => stage.dataset.minimized === 'true'
  keepFromDialogs((target, { type }) => {
    // Large, it has menus of its own, which close with a press beside them.
    const isHeard = type === 'pointerdown' && !isSmall()
    return !isHeard && target instanceof Node && stage.contains(target)
  }, signal)
  // Whoever writes keeps the caret while they mute themselves.
  const keepCaret = (event: Event) => {
    if (isSmall() && (event.target as Element).closest('button')) event.preventDefault()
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
  return () => {
    for (const element of covered) element.inert = false
    const { activeElement: now } = document
    if (before instanceof HTMLElement && (now === stage || now === document.body)) before.focus()
  }
}
