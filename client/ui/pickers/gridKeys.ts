import type { KeyboardEvent } from 'react'

/** Arrows, Home and End move over a grid of options, along the lines in which they stand on the screen. */
export function gridKeys(event: KeyboardEvent<HTMLElement>) {
  const options = [...event.currentTarget.querySelectorAll<HTMLElement>('[role=option]')]
  const at = options.indexOf(document.activeElement as HTMLElement)
  const columns = options.filter(option => option.offsetTop === options[0]!.offsetTop).length
  const ahead = getComputedStyle(event.currentTarget).direction === 'rtl' ? -1 : 1
  const target = {
    ArrowRight: at + ahead,
    ArrowLeft: at - ahead,
    ArrowDown: at + columns,
    ArrowUp: at - columns,
    Home: 0,
    End: options.length - 1,
  }[event.key]
  if (target === undefined) return
  event.preventDefault()
  options[target]?.focus()
}
