/** The name, or with "-2", "-3" and so on after it the first that none of the others has. It is at most so long. */
export function freeName(name: string, taken: readonly (string | null | undefined)[], most = Infinity) {
  const others = new Set(taken)
  for (let count = 1; ; count++) {
    const end = count === 1 ? '' : `-${count}`
    const free = name.slice(0, most - end.length) + end
    if (!others.has(free)) return free
  }
}
