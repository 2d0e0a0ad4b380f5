import { useEffect, useState } from 'react'

/** The time, which moves on when this instant has passed. */
export function useNowUntil(instant?: string) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const left = Date.parse(instant ?? '') - Date.now()
    if (!(left > 0)) return
    const timer = setTimeout(() => setNow(Date.now()), Math.min(left + 25, 2 ** 31 - 1))
    return () => clearTimeout(timer)
  }, [instant])
  return now
}
