/** Where a key leads in a list of options. Nothing, if the key is none that moves. The ends hold. */
export function stepOptionIndex(active: number, key: string, count: number) {
  const target = { ArrowDown: active + 1, ArrowUp: active - 1, Home: 0, End: count - 1 }[key]
  return target === undefined ? undefined : Math.max(0, Math.min(target, count - 1))
}
