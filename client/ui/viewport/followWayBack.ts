type Listener = (event: PopStateEvent) => void

let listener: Listener | undefined

/**
 * Browsers tell whoever listens to the window in the order in which they began, so this runs before there is a router. What
 * needs it comes later, with the first layer that opens.
 */
export const followWayBack = () => window.addEventListener('popstate', event => listener?.(event))

/** Hears that the person goes back before the router does, and can keep it from that. Answers how to stop. */
export function hearBackFirst(hear: Listener) {
  listener = hear
  return () => void (listener = undefined)
}
