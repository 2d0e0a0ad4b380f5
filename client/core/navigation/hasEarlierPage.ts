/**
 * Whether there is a page of this application to go back to. Whoever has opened a link in a new tab has none, also if it has led
 * them on from one address to another.
 */
export const hasEarlierPage = () => (((window.history.state ?? {}) as { idx?: number }).idx ?? 0) > 0
