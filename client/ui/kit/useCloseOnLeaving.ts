import { useEffect, useState } from 'react'
import { useLocation } from 'react-router'

/** Closes a dialog once something in it, or over it, has led to another page. */
export function useCloseOnLeaving(onClose: () => void) {
  const { pathname, search } = useLocation()
  const address = pathname + search
  const [openedAt] = useState(address)
  useEffect(() => {
    if (address !== openedAt) onClose()
  }, [address, openedAt, onClose])
}
