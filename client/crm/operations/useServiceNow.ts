import { useEffect, useState } from 'react'

/** The time, which goes on every half a minute. `atLeast`: what is shown already tells of this instant. */
export function useServiceNow(atLeast = '') {
  const [now, setNow] = useState(() => new Date().toISOString())
  useEffect(() => {
    const timer = setInterval(() => setNow(new Date().toISOString()), 30_000)
    return () => clearInterval(timer)
  }, [])
  return now > atLeast ? now : atLeast
}
