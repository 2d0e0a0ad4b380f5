import { type ComponentProps, type ReactElement, Suspense, useState } from 'react'
import { useText } from '#client/chat/shared/message/copy.ts'
import type { ReactionDetailsProps } from '#client/chat/shared/message/reactions/ReactionDetails.tsx'
import { useHoverLayer } from '#client/chat/shared/message/useHoverLayer.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { Popover, PopoverAnchor, PopoverContent } from '#client/ui/kit/Popover.tsx'

const ReactionDetails = lazyPage(
  () => import('#client/chat/shared/message/reactions/ReactionDetails.tsx'),
  'ReactionDetails',
)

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
  function close() {
    setIsPinned(false)
    layer.close()
  }
  return (
    <Popover open={layer.isOpen} onOpenChange={close} historyBack={false} isOpenedByClick={false}>
      <PopoverAnchor
        asChild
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
          setIsPinned(true)
          layer.open()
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
