/** Whoever clicks a link twice means it once. The second click would open the same again, and they had to go back twice. */
export function guardDoubleClicks() {
  window.addEventListener(
    'click',
    event => {
      const link = event.detail > 1 && event.target instanceof Element && event.target.closest('a')
      if (link && link.href === window.location.href) event.preventDefault()
    },
    { capture: true },
  )
}
