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

// These go on while a page stays open, also over night.

/** The day on the clock of this device, such as "2024-05-01". */
export const useToday = () => useSyncExternalStore(subscribe, () => toDayKey(new Date()))

/** The hour, from 0 to 23. */
export const useHour = () => useSyncExternalStore(subscribe, () => new Date().getHours())

/** The minutes since 1970. */
export const useMinute = () => useSyncExternalStore(subscribe, () => Math.floor(Date.now() / 60_000))
