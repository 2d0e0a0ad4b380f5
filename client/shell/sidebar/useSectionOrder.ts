/*
 * Keeps the order of the three movable sections as a preference and changes it by mouse or
 * keyboard. Both ways end in move, which works on the latest order. Sections are found in the page
 * by their data-sidebar-section attribute, and the caller has to attach the returned ref and both
 * handlers to the element around them.
 */
import { type KeyboardEvent, type PointerEvent, useRef } from 'react'
import { readIds, usePreference } from '#client/core/device/usePreference.ts'

const sections = ['spaces', 'channels', 'direct'] as const
export type SidebarSectionId = (typeof sections)[number]

/** All of them, whatever is stored. */
const readOrder = (stored: unknown): SidebarSectionId[] =>
  [...new Set([...readIds(stored), ...sections])].flatMap(id => sections.find(each => each === id) ?? [])

/** Less than this is a click. */
const DRAG_BEGINS = 5

const idOf = (element: Element) => (element as HTMLElement).dataset.sidebarSection as SidebarSectionId
/**
 * Measures the head where there is one, since a long open section has its middle far below its
 * title.
 */
const middleOf = (element: Element) => {
  const { top, height } = (element.querySelector('.sidebar-section-head') ?? element).getBoundingClientRect()
  return top + height / 2
}

/** The order of the sections. People drag them by their titles, or move them with Alt and an arrow. */
export function useSectionOrder() {
  const [order, change] = usePreference('ririda:sidebar-section-order', readOrder)
  const sidebar = useRef<HTMLDivElement>(null)
  const titleIn = (target: EventTarget) => (target as Element).closest('.sidebar-section-title')
  // The index counts without the moved section. Moving spaces to 1 in spaces, channels, direct
  // leaves channels, direct and gives channels, spaces, direct. A negative index would count from
  // the end, hence the 0, and one too large lands last. The updater matters in a drag, whose
  // listeners outlive the render that made them.
  const move = (id: SidebarSectionId, index: number) =>
    change(now => now.filter(each => each !== id).toSpliced(Math.max(0, index), 0, id))

  function onPointerDown({ target, button, pointerType, clientY: start }: PointerEvent) {
    const section = titleIn(target)?.closest<HTMLElement>('[data-sidebar-section]')
    if (!section || button || pointerType !== 'mouse') return
    const ended = new AbortController()
    const { signal } = ended
    const follow = ({ clientY }: globalThis.PointerEvent) => {
      // The distance counts only until the drag begins. Pressed at 100, a move to 104 does nothing
      // and 105 starts it, and coming back to 102 still drags.
      if (!section.dataset.dragging && Math.abs(clientY - start) < DRAG_BEGINS) return
      section.dataset.dragging = 'true'
      const others = [...sidebar.current!.querySelectorAll('[data-sidebar-section]')].filter(each => each !== section)
      // The new place is the number of other sections whose middle lies above the pointer: with
      // middles at 100 and 300, a pointer at 200 gives 1.
      move(idOf(section), others.filter(each => middleOf(each) < clientY).length)
    }
    const end = () => {
      // Takes off the move listener and all three end listeners at once, as they share the signal.
      ended.abort()
      if (!section.dataset.dragging) return
      delete section.dataset.dragging
      // The click that ends a drag opens and closes nothing.
      const ignore = (event: Event) => event.stopPropagation()
      window.addEventListener('click', ignore, { capture: true })
      setTimeout(() => window.removeEventListener('click', ignore, { capture: true }))
    }
    window.addEventListener('pointermove', follow, { signal })
    for (const name of ['pointerup', 'pointercancel', 'blur']) window.addEventListener(name, end, { signal })
  }

  function onKeyDown(event: KeyboardEvent) {
    const step = event.altKey && { ArrowUp: -1, ArrowDown: 1 }[event.key]
    const title = titleIn(event.target) as HTMLElement | null
    const section = title?.closest('[data-sidebar-section]')
    if (!step || !section) return
    event.preventDefault()
    move(idOf(section), order.indexOf(idOf(section)) + step)
    requestAnimationFrame(() => title!.focus()) // which it loses when it moves
  }

  return { order, sidebar, onPointerDown, onKeyDown }
}
