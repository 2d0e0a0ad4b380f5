/** Several screens follow the same: that starts for the first of them, and stops after the last. */
export function shareFollowing<Key>(start: (key: Key) => () => void) {
  const followed = new Map<Key, { count: number; stop: () => void }>()
  return (key: Key) => {
    const known = followed.get(key) ?? { count: 0, stop: start(key) }
    known.count++
    followed.set(key, known)
    return () => {
      if (--known.count) return
      known.stop()
      followed.delete(key)
    }
  }
}
