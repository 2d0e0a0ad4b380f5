import { type FocusEvent, type KeyboardEvent, memo, useState } from 'react'
import { flushSync } from 'react-dom'
import { mayLeavePage } from '#client/core/navigation/leaving.ts'
import { InboxRowLink } from '#client/inbox/InboxRowLink.tsx'
import { changeInboxRow, useInboxRowActions } from '#client/inbox/useInboxRowActions.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SwipeActions } from '#client/ui/swipes/SwipeActions.tsx'
import { type SwipeSide, useRowSwipe } from '#client/ui/swipes/useRowSwipe.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import type { InboxAction } from '#common/inbox/status.ts'

interface InboxSwipeRowProps {
  row: InboxRow
  isCurrent: boolean
  /** What is read leaves the list, because it shows only what is not. */
  leavesWhenRead: boolean
  open: (row: InboxRow, isCurrent: boolean) => void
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
  const swipe = useRowSwipe<HTMLLIElement>({ left: 2, right: 1 }, finish)
  const { side } = swipe
  /** Most rows are only read, and need no buttons. */
  const [isReached, setIsReached] = useState(false)
  const reach = () => setIsReached(true)
  const [isLeaving, setIsLeaving] = useState(false)
  const focusRow = () =>
    swipe.row.current?.querySelector<HTMLElement>('.inbox-row-main')?.focus({ preventScroll: true })
  const actions = useInboxRowActions(row, (action, until) => void change(action, until), focusRow)
  const [read, snooze, clear] = actions

  function finish(to: SwipeSide) {
    if (to === 'left') clear.does()
    else read.does()
  }
  async function change(action: InboxAction, until?: string) {
    const leaves = action === 'mark_read' ? leavesWhenRead : action !== 'mark_unread'
    if (isLeaving) return
    if (!leaves) {
      void changeInboxRow(row, action, until)
      return swipe.open()
    }
    // What stands beside the list goes with it, and may hold an answer that has not been sent.
    if (isCurrent && !action.startsWith('mark') && !(await mayLeavePage())) return swipe.open()
    setIsLeaving(true)
    const element = swipe.row.current!
    // Whoever snoozes it is in a dialog, and comes back from there.
    const isHere = action === 'snooze' || element.contains(document.activeElement)
    const next = isHere ? neighbourOf(element) : undefined
    const comeBack = await swipe.slideOut(action === 'mark_read' ? 'right' : 'left')
    const changing = changeInboxRow(row, action, until)
    next?.focus()
    await changing
    // It is still here if the server has refused.
    comeBack()
    swipe.open()
    setIsLeaving(false)
  }

  function showActions({ key, target, currentTarget }: KeyboardEvent) {
    if (key === 'Escape' && side) {
      swipe.open()
      focusRow()
      return
    }
    if (!['ArrowLeft', 'ArrowRight'].includes(key) || !(target as Element).matches('.inbox-row-main')) return
    const next = key === 'ArrowLeft' ? 'left' : 'right'
    flushSync(() => swipe.open(next)) // the next key is for the buttons, however soon it comes
    currentTarget.querySelector<HTMLElement>(`.swipe-actions[data-side=${next}] button`)?.focus()
  }
  function closeWhenLeft({ relatedTarget, currentTarget }: FocusEvent) {
    if (side && !currentTarget.contains(relatedTarget)) swipe.open()
  }

  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- what is in it takes the focus
    <li
      ref={swipe.row}
      className="swipe-row"
      data-swipe-side={side ?? 'closed'}
      onPointerEnter={reach}
      onFocus={reach}
      onBlur={closeWhenLeft}
      onKeyDown={showActions}
    >
      {side && <SwipeActions side={side} actions={{ right: [read], left: [snooze, clear] }} disabled={isLeaving} />}
      <div
        className="inbox-row swipe-surface"
        data-unread={row.unreadCount > 0 || undefined}
        data-current={isCurrent || undefined}
        {...swipe.surface}
      >
        <InboxRowLink row={row} open={() => open(row, isCurrent)} isCurrent={isCurrent} />
        {isReached && !side && (
          <span className="inbox-row-tools">
            {actions.map(({ label, icon: Icon, does }) => (
              <RiridaIconButton key={label} label={label} disabled={isLeaving} onClick={does}>
                <Icon size={16} />
              </RiridaIconButton>
            ))}
          </span>
        )}
      </div>
    </li>
  )
})
