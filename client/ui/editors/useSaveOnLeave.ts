import { useEffect, useLayoutEffect, useRef } from 'react'

/** Saves what somebody has typed when the field goes away without being left first, as with the browser's way back or a reload. */
export function useSaveOnLeave(save: () => unknown) {
  const latestSave = useRef(save)
  useLayoutEffect(() => {
    latestSave.current = save
  })
  useEffect(() => {
    const leave = () => void latestSave.current()
    window.addEventListener('pagehide', leave)
    return () => {
      window.removeEventListener('pagehide', leave)
      leave()
    }
  }, [])
}
