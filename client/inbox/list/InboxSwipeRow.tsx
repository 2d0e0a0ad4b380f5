import './InboxSwipeRow.css'
import { type FocusEvent, type KeyboardEvent, memo, useState } from 'react'
import { type SwipeSide, useRowSwipe } from '#client/inbox/list/useRowSwipe.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { changeInboxItemStatus } from '#client/inbox/shared/data.ts'
import { InboxRowLink } from '#client/inbox/shared/InboxRowLink.tsx'
import { openSnooze } from '#client/inbox/shared/openSnooze.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaArchiveRestore } from '#client/ui/icons/RiridaArchiveRestore.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { RiridaMailOpen } from '#client/ui/icons/RiridaMailOpen.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { type InboxAction, inboxItemLane } from '#common/inbox/status.ts'

interface InboxSwipeRowProps {
  row: InboxRow
  isCurrent: boolean
  /** What is read leaves the list, because it shows only what is not. */
  leavesWhenRead: boolean
  open: (row: InboxRow) => void
}

/** The links of the rows, in their order. */
const rowLinks = () => [...document.querySelectorAll<HTMLElement>('.inbox-list .inbox-row-main')]

/** The row after this one, or before it if this is the last: where somebody goes on when it has left the list. */
function neighbourOf(row: HTMLElement) {
  const links = rowLinks()
  const at = links.findIndex(link => row.contains(link))
  return links[at + 1] ?? links[at - 1]
}

/** A row of the inbox, and what can be done with it: beside it, under it where fingers push it aside, and by the arrow keys. */
export const InboxSwipeRow = memo(function InboxSwipeRow({ row, isCurrent, leavesWhenRead, open }: InboxSwipeRowProps) {
  const t = useText()
  const isUnread = row.unreadCount > 0
  const lane = inboxItemLane(row.item)
  const isPutAway = lane === 'cleared' || lane === 'archived'
  const swipe = useRowSwipe(side => (side === 'left' ? clear() : toggleRead()))
  const { side } = swipe
  /** Most rows are only read, and need no buttons. */
  const [isReached, setIsReached] = useState(false)
  const reach = () => setIsReached(true)
  const [isBusy, setIsBusy] = useState(false)

  async function act(action: InboxAction, leavesTo?: SwipeSide, snoozed_until?: string) {
    if (isBusy) return
    setIsBusy(true)
    const element = swipe.row.current!
    const next = element.contains(document.activeElement) ? neighbourOf(element) : undefined
    const comeBack = leavesTo && (await swipe.slideOut(leavesTo))
    const ids = row.items.map(({ id }) => id)
    const done = attempt(() => changeInboxItemStatus(ids, action, { snoozed_until }), {
      failed: t('Could not change the notification'),
    })
    if (leavesTo) next?.focus()
    swipe.open()
    await done
    comeBack?.()
    setIsBusy(false)
  }
  function toggleRead() {
    void act(isUnread ? 'mark_read' : 'mark_unread', isUnread && leavesWhenRead ? 'right' : undefined)
  }
  function clear() {
    void act(isPutAway ? 'restore' : 'clear', 'left')
  }
  function snooze() {
    if (lane === 'later') return void act('restore', 'left')
    swipe.open()
    openSnooze({ choose: until => void act('snooze', 'left', until) })
  }

  const read = {
    label: isUnread ? t('Mark as read') : t('Mark as unread'),
    caption: isUnread ? t('Read') : t('Unread'),
    icon: isUnread ? RiridaMailOpen : RiridaMail,
    does: toggleRead,
  }
  const others = [
    {
      label: lane === 'later' ? t('Move to Inbox') : t('Snooze'),
      caption: lane === 'later' ? t('Inbox') : t('Snooze'),
      icon: lane === 'later' ? RiridaPlainInbox : RiridaClock,
      does: snooze,
    },
    {
      label: isPutAway ? t('Restore') : t('Clear'),
      caption: isPutAway ? t('Restore') : t('Clear'),
      icon: isPutAway ? RiridaArchiveRestore : RiridaCheck,
      does: clear,
    },
  ]

  function showActions({ key, target, currentTarget }: KeyboardEvent) {
    if (key === 'Escape' && side) {
      swipe.open()
      currentTarget.querySelector<HTMLElement>('.inbox-row-main')?.focus({ preventScroll: true })
      return
    }
    if (!['ArrowLeft', 'ArrowRight'].includes(key) || !(target as Element).matches('.inbox-row-main')) return
    const next = key === 'ArrowLeft' ? 'left' : 'right'
    swipe.open(next)
    const element = currentTarget
    requestAnimationFrame(() =>
      element.querySelector<HTMLElement>(`.inbox-swipe-actions[data-side=${next}] button`)?.focus(),
    )
  }
  function closeWhenLeft({ relatedTarget, currentTarget }: FocusEvent) {
    if (side && !currentTarget.contains(relatedTarget)) swipe.open()
  }

  const panel = (shown: SwipeSide, actions: readonly (typeof read)[]) => (
    <div className="inbox-swipe-actions" data-side={shown} inert={side !== shown}>
      {actions.map(({ label, caption, icon: Icon, does }) => (
        <button key={label} type="button" aria-label={label} disabled={isBusy} onClick={does}>
          <Icon size={18} />
          {caption}
        </button>
      ))}
    </div>
  )

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- what is in it takes the focus
    <li
      ref={swipe.row}
      className="inbox-swipe-row"
      data-swipe-side={side ?? 'closed'}
      onPointerEnter={reach}
      onFocus={reach}
      onBlur={closeWhenLeft}
      onKeyDown={showActions}
    >
      {side && panel('right', [read])}
      {side && panel('left', others)}
      <div
        className="inbox-row"
        data-unread={isUnread || undefined}
        data-current={isCurrent || undefined}
        {...swipe.surface}
      >
        <InboxRowLink row={row} open={() => open(row)} isCurrent={isCurrent} />
        {isReached && !side && (
          <span className="inbox-row-tools">
            {[read, ...others].map(({ label, icon: Icon, does }) => (
              <RiridaIconButton key={label} label={label} disabled={isBusy} onClick={does}>
                <Icon size={16} />
              </RiridaIconButton>
            ))}
          </span>
        )}
      </div>
    </li>
  )
})
