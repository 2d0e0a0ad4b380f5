/** Where a place in a text is once others have changed the text, as far as what stands around it tells. */
export function followPlace(before: string, after: string, at: number) {
  const [ahead, behind] = [before.slice(0, at), before.slice(at)]
  if (after.startsWith(ahead)) return at
  if (after.endsWith(behind)) return after.length - behind.length
  const find = (words: string, from: number) => {
    const [next, last] = [after.indexOf(words, from), after.lastIndexOf(words, from)]
    return next < 0 || (last >= 0 && from - last < next - from) ? last : next
  }
  for (let size = 64; size > 4; size /= 2) {
    const start = Math.max(0, at - size)
    const found = find(ahead.slice(start), start)
    if (found >= 0) return found + at - start
    const next = find(behind.slice(0, size), at)
    if (next >= 0) return next
  }
  return Math.min(at, after.length)
}
