/** Keeps a key, and its value in a map, as the newest one, and forgets the oldest ones beyond the limit. */
export function setWithLimit<Key, Value>(
  kept: Map<Key, Value> | (Value extends undefined ? Set<Key> : never),
  key: Key,
  value: Value,
  limit: number,
) {
  kept.delete(key)
  if (kept instanceof Map) kept.set(key, value)
  else kept.add(key)
  for (const oldest of kept.keys()) {
    if (kept.size <= limit) break
    kept.delete(oldest)
  }
}
