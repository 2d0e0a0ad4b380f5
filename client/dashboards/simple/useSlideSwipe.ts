import { type TouchEvent, useRef } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { directionOf } from '#common/core/text/language.ts'

const LEAST_PIXELS = 60

/** What a finger does something else with than turning the page. */
const controls = 'input, textarea, select, button, a, summary, nav, svg, [role=slider]'

function scrollsSideways(element: Element) {
  const { overflowX } = getComputedStyle(element)
  return element.scrollWidth > element.clientWidth + 2 && ['auto', 'scroll'].includes(overflowX)
}

function turnsPages(target: Element, page: Element) {
  if (!page.contains(target) || target.closest(controls)) return false // a dialog lies elsewhere
  for (let element: Element | null = target; element && element !== page; element = element.parentElement)
    if (scrollsSideways(element)) return false
  return true
}

/** Which way a finger turns the pages that has moved so far: 1 to the next, -1 to the one before, 0 not at all. */
export function stepOfSwipe(across: number, down: number, isRightToLeft: boolean) {
  if (Math.abs(across) < LEAST_PIXELS || Math.abs(across) < 2 * Math.abs(down)) return 0
  return across < 0 === isRightToLeft ? -1 : 1
}

/** Turns pages with one finger. */
export function useSlideSwipe(turn: (step: number) => void) {
  const { language } = useLanguage()
  const start = useRef<{ x: number; y: number } | null>(null)
  return {
    onTouchStart({ touches, target, currentTarget }: TouchEvent) {
      const finger = touches[0]!
      const isSwipe = touches.length === 1 && turnsPages(target as Element, currentTarget)
      start.current = isSwipe ? { x: finger.clientX, y: finger.clientY } : null
    },
    onTouchCancel() {
      start.current = null
    },
    onTouchEnd({ touches, changedTouches }: TouchEvent) {
      const from = start.current
      if (!from || touches.length) return
      start.current = null
      const finger = changedTouches[0]!
      const step = stepOfSwipe(finger.clientX - from.x, finger.clientY - from.y, directionOf(language) === 'rtl')
      if (step) turn(step)
    },
  }
}
