/**
 * Tells whenever an element comes near what is in sight, or leaves it, and how it is to begin with. Answers how to stop.
 * `options` say how near that is.
 */
export function followSight(
  element: Element,
  onChange: (entry: IntersectionObserverEntry) => void,
  options: IntersectionObserverInit,
) {
  // On a busy machine several entries come at once, and only the last still holds.
  const observer = new IntersectionObserver(entries => onChange(entries.at(-1)!), options)
  observer.observe(element)
  return () => observer.disconnect()
}
