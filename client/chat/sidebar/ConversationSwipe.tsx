import type { ReactNode } from 'react'
import { useText } from '#client/chat/lateCopy.ts'
import { archive, markRead, markUnread, pin } from '#client/chat/sidebar/useConversationActions.ts'
import { useNotificationMode } from '#client/inbox/shared/useNotificationMode.ts'
import { isSubjectChannel as isSection } from '#client/ui/icons/entities/channelAppearance.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaBellOff } from '#client/ui/icons/RiridaBellOff.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMailOpen } from '#client/ui/icons/RiridaMailOpen.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPin } from '#client/ui/icons/RiridaPin.ts'
import { RiridaPinOff } from '#client/ui/icons/RiridaPinOff.ts'
import { type SwipeAction, SwipeActions } from '#client/ui/swipes/SwipeActions.tsx'
import { type SwipeSide, useRowSwipe } from '#client/ui/swipes/useRowSwipe.ts'
import { channelAttentionCount } from '#common/chat/badges.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** On a phone a finger pushes the row of a conversation aside, to what people do most with it. Its menu has all of this too. */
export default function ConversationSwipe({ channel, children }: { channel: Conversation; children: ReactNode }) {
  const actions = useSwipeActions(channel)
  const swipe = useRowSwipe<HTMLDivElement>({ left: actions.left.length, right: 2 }, finish)
  const { side } = swipe

  /** The outermost is done at once. */
  function finish(to: SwipeSide) {
    void closing(to === 'left' ? actions.left.at(-1)! : actions.right[0]!).does()
  }
  const closing = (action: SwipeAction) => ({
    ...action,
    does() {
      swipe.open()
      return action.does()
    },
  })
  return (
    <div ref={swipe.row} className="swipe-row" data-swipe-side={side ?? 'closed'}>
      {side && (
        <SwipeActions side={side} actions={{ left: actions.left.map(closing), right: actions.right.map(closing) }} />
      )}
      <div className="swipe-surface" {...swipe.surface}>
        {children}
      </div>
    </div>
  )
}

function useSwipeActions(channel: Conversation) {
  const t = useText()
  const { mode, toggleMute } = useNotificationMode(channel)
  const { pinned_at, archived_at, marked_unread } = channel
  const read =
    channelAttentionCount(channel) > 0 || marked_unread
      ? { label: t('Mark read'), caption: t('Read'), icon: RiridaMailOpen, does: () => markRead(channel) }
      : { label: t('Mark unread'), caption: t('Unread'), icon: RiridaMail, does: () => markUnread(channel) }
  const order = pinned_at ? t('Unpin') : t('Pin')
  const sound = mode === 'none' ? t('Unmute') : t('Mute')
  const place = archived_at ? t('Bring back') : t('Archive')
  const mute = {
    label: sound,
    caption: sound,
    icon: mode === 'none' ? RiridaNotifications : RiridaBellOff,
    does: toggleMute,
  }
  return {
    right: [
      read,
      {
        label: order,
        caption: order,
        icon: pinned_at ? RiridaPinOff : RiridaPin,
        does: () => pin(channel, !pinned_at),
      },
    ],
    left: [
      // That would mute all that lies in a section, and so stands in its own menu alone.
      ...(isSection(channel) ? [] : [mute]),
      {
        label: place,
        caption: place,
        icon: archived_at ? RiridaArchiveRestore : RiridaArchive,
        does: () => archive(channel, !archived_at),
      },
    ],
  } satisfies Record<SwipeSide, readonly SwipeAction[]>
}
