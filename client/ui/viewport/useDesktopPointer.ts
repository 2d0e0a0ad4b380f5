import { useSyncExternalStore } from 'react'
import { phonePlatform } from '#client/core/native/shell.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

const isFinger = () => matchMedia('(hover: none) and (pointer: coarse)')

function subscribe(listener: () => void) {
  const query = isFinger()
  query.addEventListener('change', listener)
  return () => query.removeEventListener('change', listener)
}

/** True where there is a wide window and a mouse: what only helps there is not even loaded elsewhere. */
export function useDesktopPointer() {
  const isPhone = usePhoneLayout()
  const isCoarse = useSyncExternalStore(subscribe, () => isFinger().matches)
  return !isPhone && !isCoarse && !phonePlatform()
}
