import './tooltips.css'

/** A pointer on its way somewhere else wakes nothing. */
const PATIENCE_MS = 450

/**
 * Shows the `data-tooltip` of whatever the pointer rests on or the keyboard has reached. One bubble serves the whole page,
 * so that a thousand buttons with a tooltip cost no more than a thousand buttons.
 */
export function followTooltips() {
  const bubble = document.createElement('div')
  bubble.className = 'rd-tooltip'
  bubble.role = 'tooltip'
  bubble.popover = 'manual' // lies over every dialog
  let owner: HTMLElement | null = null
  let waiting = 0
  /** Some only find out what to say when the pointer comes. */
  const rewriting = new MutationObserver(() => write())

  const hide = () => {
    clearTimeout(waiting)
    owner = null
    rewriting.disconnect()
    bubble.remove()
  }
  const show = () => {
    // It would lie over the menu that its owner has just opened.
    if (!owner?.isConnected || owner.matches('[aria-haspopup][aria-expanded=true]')) return hide()
    document.body.append(bubble)
    bubble.showPopover()
    rewriting.observe(owner, { attributeFilter: ['data-tooltip'] })
    write()
  }
  const write = () => {
    if (!owner?.dataset.tooltip) return hide()
    bubble.textContent = owner.dataset.tooltip
    const at = owner.getBoundingClientRect()
    const { width, height } = bubble.getBoundingClientRect()
    const middle = at.left + (at.width - width) / 2
    const x = Math.max(8, Math.min(middle, innerWidth - width - 8))
    const y = at.top - height - 6 > 0 ? at.top - height - 6 : at.bottom + 6
    bubble.style.transform = `translate(${Math.round(x)}px, ${Math.round(y)}px)`
  }
  const consider = (target: EventTarget | null, patience: number) => {
    const next = target instanceof Element ? target.closest<HTMLElement>('[data-tooltip]') : null
    if (next === owner) return
    const wasShown = bubble.isConnected
    hide()
    owner = next
    if (next) waiting = window.setTimeout(show, wasShown ? 0 : patience)
  }

  // Ahead of those who keep an event to themselves.
  const listen = <Type extends keyof DocumentEventMap>(type: Type, react: (event: DocumentEventMap[Type]) => void) =>
    document.addEventListener(type, react, { capture: true, passive: true })
  listen('pointerover', event => {
    if (event.pointerType !== 'touch') consider(event.target, PATIENCE_MS)
  })
  // When a dialog closes, the focus returns to its button, where nobody has asked what that does.
  let isMoving = false
  listen('focusin', event => {
    if (isMoving && (event.target as Element).matches(':focus-visible')) consider(event.target, 0)
  })
  listen('focusout', hide)
  listen('pointerdown', hide)
  listen('scroll', hide)
  listen('keydown', ({ key }) => {
    isMoving = /^(Tab|Arrow|Home|End|Page)/.test(key)
    if (key === 'Escape') hide()
  })
}
