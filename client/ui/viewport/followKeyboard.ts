/**
 * Some phones lay their keyboard over the page instead of making the page smaller. What stands on the lower edge then goes
 * up by `--rd-keyboard`, or the keyboard would cover it.
 */
export function followKeyboard() {
  const seen = window.visualViewport
  if (!seen) return
  const follow = () => {
    // A person who has zoomed in sees less too.
    const covered = seen.scale === 1 ? innerHeight - seen.height - seen.offsetTop : 0
    document.documentElement.style.setProperty('--rd-keyboard', `${Math.max(0, Math.round(covered))}px`)
  }
  seen.addEventListener('resize', follow)
  seen.addEventListener('scroll', follow)
}
