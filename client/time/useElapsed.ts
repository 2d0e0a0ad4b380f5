import { useEffect, useState } from 'react'

/** The whole seconds since an instant. They stand still while nobody sees the page. */
export function useElapsed(start: string) {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    const tick = () => document.hidden || setNow(Date.now())
    const timer = setInterval(tick, 1000)
    document.addEventListener('visibilitychange', tick)
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', tick)
    }
  }, [])
  return Math.max(0, Math.floor((now - Date.parse(start)) / 1000))
}
