/** Counts for each name what has come together in this second. */
export function countInSecond() {
  let second = 0
  const counts = new Map<string, number>()
  return (name: string, more: number) => {
    const now = Math.floor(performance.now() / 1000)
    if (now !== second) counts.clear()
    second = now
    const all = (counts.get(name) ?? 0) + more
    counts.set(name, all)
    return all
  }
}
