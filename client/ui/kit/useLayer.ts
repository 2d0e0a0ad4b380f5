import { useEffect, useState } from 'react'
import { passOverSecondClick } from '#client/ui/kit/secondClick.ts'
import { useMobileLayerHistory } from '#client/ui/viewport/mobileLayerHistory.ts'

interface LayerProps {
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?: (open: boolean) => void
}

/**
 * What opens over the page is closed by a phone's way back, whether its owner keeps `open` or leaves that to it. If it was a
 * click that has opened it, the second half of a double click is passed over.
 */
export function useLayer(
  { open, defaultOpen = false, onOpenChange }: LayerProps,
  historyBack = true,
  isOpenedByClick = true,
  /** Asks before the way back closes it, where something would be lost. */
  leave = (close: () => void) => close(),
) {
  const [ownOpen, setOwnOpen] = useState(defaultOpen)
  const isOpen = open ?? ownOpen
  const setIsOpen = (next: boolean) => {
    setOwnOpen(next)
    onOpenChange?.(next)
  }
  useEffect(() => (isOpen && isOpenedByClick ? passOverSecondClick() : undefined), [isOpen, isOpenedByClick])
  useMobileLayerHistory(isOpen && historyBack, () => leave(() => setIsOpen(false)))
  return { open: isOpen, onOpenChange: setIsOpen }
}
