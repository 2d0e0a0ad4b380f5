/**
 * Calls back once the container has shown no placeholder of a page (`data-page-pending`) for two frames, or after the
 * time-out. Answers how to stop waiting.
 */
export function whenPageSettled(container: Element, callback: () => void, timeoutMs = 30_000) {
  let frame = 0
  const isPending = () => container.querySelector('[data-page-pending="true"]') !== null
  const observer = new MutationObserver(() => check())

  function check(calmFrames = 0) {
    if (frame) return
    frame = requestAnimationFrame(() => {
      frame = 0
      if (isPending()) return // the next change starts another check
      if (calmFrames) finish()
      else check(1)
    })
  }
  function stop() {
    observer.disconnect()
    clearTimeout(timeout)
    cancelAnimationFrame(frame)
  }
  function finish() {
    stop()
    callback()
  }
  const timeout = setTimeout(finish, timeoutMs)
  observer.observe(container, { childList: true, subtree: true, attributeFilter: ['data-page-pending'] })
  check()
  return stop
}
