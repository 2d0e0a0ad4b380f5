import './card.css'
import { type ReactNode, useEffect, useMemo } from 'react'
import { Dialog, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'
import { useTyped } from '#client/ui/kit/useTyped.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'

interface BesideCardProps {
  label: string
  /** Finds what it stands beside, which may have moved meanwhile. */
  findAnchor: () => Element | null
  /** It stays open when somebody presses there. */
  staysFor: (target: Element) => boolean
  onClose: () => void
  children: ReactNode
}

/** A card beside an entry of a calendar, on the side that has room and never over it. On a phone it comes from below. */
export function BesideCard({ label, findAnchor, staysFor, onClose, children }: BesideCardProps) {
  const isPhone = usePhoneLayout()
  const typed = useTyped()
  const anchor = useMemo(() => {
    let last = new DOMRect(innerWidth / 2, innerHeight / 3)
    const getBoundingClientRect = () => (last = findAnchor()?.getBoundingClientRect() ?? last)
    // The card follows when that scrolls.
    return { current: { getBoundingClientRect, contextElement: findAnchor() ?? undefined } }
  }, [findAnchor])
  useEffect(() => {
    findAnchor()?.scrollIntoView({ block: 'nearest' })
  }, [findAnchor])
  if (isPhone)
    return (
      <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
        <DialogContent className="beside-card" hideCloseButton aria-describedby={undefined}>
          <DialogTitle className="sr-only">{label}</DialogTitle>
          {children}
        </DialogContent>
      </Dialog>
    )
  return (
    <Popover open onOpenChange={isOpen => isOpen || void typed.leave(onClose)}>
      <PopoverAnchor virtualRef={anchor} />
      <PopoverContent
        aria-label={label}
        side="right"
        sideOffset={10}
        collisionPadding={12}
        className="beside-card"
        onInput={event => typed.follow(event)}
        // A slip would take away what somebody has typed.
        onInteractOutside={event => (typed.hasTyped() || staysFor(event.target as Element)) && event.preventDefault()}
      >
        {children}
      </PopoverContent>
    </Popover>
  )
}
