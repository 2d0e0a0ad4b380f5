const words = (text: string) => text.split(/(\s+)/)

/** Both texts in three parts: what they begin with alike, where they differ, and what they end with alike. */
export function markDifference(current: string, incoming: string) {
  const sides = { current: words(current), incoming: words(incoming) }
  const shorter = Math.min(sides.current.length, sides.incoming.length)
  let start = 0
  while (start < shorter && sides.current[start] === sides.incoming[start]) start++
  let end = 0
  while (end < shorter - start && sides.current.at(-1 - end) === sides.incoming.at(-1 - end)) end++
  const cut = (side: string[]) =>
    [side.slice(0, start), side.slice(start, side.length - end), side.slice(side.length - end)].map(part =>
      part.join(''),
    )
  return { current: cut(sides.current), incoming: cut(sides.incoming) }
}
