import { type ComponentProps, type ReactElement, Suspense, useRef, useState } from 'react'
import type { ReactionDetailsProps } from '#client/chat/message/reactions/ReactionDetails.tsx'
import { useHoverLayer } from '#client/chat/message/useHoverLayer.ts'
import { useText } from '#client/chat/shared/message/copy.ts'
import { useLongPress } from '#client/chat/shared/message/messageMenu/useLongPress.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'

const ReactionDetails = lazyPage(() => import('#client/chat/message/reactions/ReactionDetails.tsx'), 'ReactionDetails')

/** So long the pointer rests on a reaction before the panel opens. */
const OPEN_MS = 180

interface ReactionDetailsPopoverProps extends ReactionDetailsProps {
  children: ReactElement<ComponentProps<'button'>>
}

/** Shows who has reacted while the pointer rests on its child, and until somebody closes it after a right click or long press. */
export function ReactionDetailsPopover({ children, ...details }: ReactionDetailsPopoverProps) {
  const t = useText()
  const layer = useHoverLayer(OPEN_MS)
  const [isPinned, setIsPinned] = useState(false)
  const closeSoon = () => isPinned || layer.closeSoon()
  function keepOpen() {
    setIsPinned(true)
    layer.open()
  }
  function close() {
    setIsPinned(false)
    layer.close()
  }
  /** Not every phone takes a finger that stays for a right click, and the click that follows is not about reacting. */
  const isHeld = useRef(false)
  const longPress = useLongPress(() => {
    isHeld.current = true
    keepOpen()
  })
  return (
    <Popover open={layer.isOpen} onOpenChange={close} historyBack={false} isOpenedByClick={false}>
      <PopoverAnchor
        asChild
        {...longPress}
        onPointerDown={event => {
          isHeld.current = false
          longPress.onPointerDown(event)
        }}
        onClickCapture={event => {
          if (!isHeld.current) return
          event.preventDefault()
          event.stopPropagation()
        }}
        onPointerEnter={({ pointerType }) => {
          ReactionDetails.preload().catch(() => {}) // the panel tries again
          if (pointerType === 'mouse') layer.openSoon()
        }}
        onPointerLeave={closeSoon}
        onFocus={({ target }) => target.matches(':focus-visible') && layer.openSoon()}
        onBlur={closeSoon}
        onContextMenu={event => {
          event.preventDefault()
          event.stopPropagation()
          keepOpen()
        }}
      >
        {children}
      </PopoverAnchor>
      <PopoverContent
        aria-label={t('Reaction details')}
        side="top"
        align="center"
        sideOffset={8}
        className="reaction-details"
        data-pinned={isPinned}
        onOpenAutoFocus={event => event.preventDefault()}
        onCloseAutoFocus={event => event.preventDefault()}
        onFocusOutside={event => event.preventDefault()} // a finger that lets go gives the focus to the reaction
        onPointerEnter={layer.open}
        onPointerLeave={closeSoon}
      >
        <Suspense>
          <ReactionDetails {...details} />
        </Suspense>
        <p className="reaction-details-hint">
          {isPinned ? t('Click outside to close') : t('Right-click to keep open')}
        </p>
      </PopoverContent>
    </Popover>
  )
}
