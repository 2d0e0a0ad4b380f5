/** So many signs beyond the place count too, or whoever stands at an end of the text would stand in what others have added there. */
const NEAR = 32

/** Where a place in a text is once others have changed the text, as far as what stands around it tells. */
export function followPlace(before: string, after: string, at: number) {
  if (after.startsWith(before.slice(0, at + NEAR))) return at
  if (after.endsWith(before.slice(Math.max(0, at - NEAR)))) return after.length - before.length + at
  const find = (words: string, from: number) => {
    const [next, last] = [after.indexOf(words, from), after.lastIndexOf(words, from)]
    return next < 0 || (last >= 0 && from - last < next - from) ? last : next
  }
  for (let size = 64; size > 2; size /= 2) {
    const ahead = at < size ? -1 : find(before.slice(at - size, at), at - size)
    if (ahead >= 0) return ahead + size
    const behind = before.length - at < size ? -1 : find(before.slice(at, at + size), at)
    if (behind >= 0) return behind
  }
  return Math.min(at, after.length)
}
