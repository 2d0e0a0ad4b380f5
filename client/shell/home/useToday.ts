import { useSyncExternalStore } from 'react'
import { toDayKey } from '#common/core/days.ts'

function subscribe(listener: () => void) {
  const timer = setInterval(listener, 60_000)
  document.addEventListener('visibilitychange', listener)
  return () => {
    clearInterval(timer)
    document.removeEventListener('visibilitychange', listener)
  }
}

/** The day on the clock of this device, such as "2024-05-01", also for a page that stays open over night. */
export const useToday = () => useSyncExternalStore(subscribe, () => toDayKey(new Date()))
