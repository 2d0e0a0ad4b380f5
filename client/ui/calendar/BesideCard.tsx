import './card.css'
import { type ReactNode, useEffect, useMemo, useRef } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Dialog, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'
import { useTyped } from '#client/ui/kit/useTyped.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { directionOf } from '#common/core/text/language.ts'

/** In pixels: between the card and what it stands beside, and between it and the edge of the window. */
const [GAP, MARGIN] = [10, 12]

interface BesideCardProps {
  label: string
  /** Finds what it stands beside, which may have moved meanwhile. */
  findAnchor: () => Element | null
  /** It stays open when somebody presses there. */
  staysFor: (target: Element) => boolean
  onClose: () => void
  children: ReactNode
}

/** An entry that is nearly as wide as the window has no room beside it: it counts as shorter, so that the card lies over its end. */
function withRoomBeside(entry: DOMRect, card: number, isFromRight: boolean) {
  const { left, right, top, height } = entry
  const room = card + GAP + MARGIN
  const lastLeft = document.documentElement.clientWidth - room
  if (left >= room || right <= lastLeft) return entry
  return isFromRight ? new DOMRect(room, top, right - room, height) : new DOMRect(left, top, lastLeft - left, height)
}

/**
 * A card beside an entry of a calendar, on the side that has room, and over its end if none has. On a phone it comes from below.
 */
export function BesideCard({ label, findAnchor, staysFor, onClose, children }: BesideCardProps) {
  const isPhone = usePhoneLayout()
  const typed = useTyped()
  const isFromRight = directionOf(useLanguage().language) === 'rtl'
  const card = useRef<HTMLDivElement>(null)
  const anchor = useMemo(() => {
    let last = new DOMRect(innerWidth / 2, innerHeight / 3)
    const getBoundingClientRect = () => {
      last = findAnchor()?.getBoundingClientRect() ?? last
      return withRoomBeside(last, card.current?.offsetWidth ?? 0, isFromRight)
    }
    // The card follows when that scrolls.
    return { current: { getBoundingClientRect, contextElement: findAnchor() ?? undefined } }
  }, [findAnchor, isFromRight])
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
        ref={card}
        aria-label={label}
        side="right"
        sideOffset={GAP}
        collisionPadding={MARGIN}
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
