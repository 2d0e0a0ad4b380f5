import type { MouseEvent } from 'react'
import { Link } from 'react-router'
import { InboxRowContent } from '#client/inbox/InboxRowContent.tsx'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { linkOf } from '#common/inbox/placeOf.ts'

interface InboxRowLinkProps {
  row: InboxRow
  open: () => void
  isCurrent?: boolean
}

const isPlain = ({ button, metaKey, ctrlKey, shiftKey, altKey }: MouseEvent) =>
  button === 0 && !metaKey && !ctrlKey && !shiftKey && !altKey

/** Whoever marks some words to copy them does not want to open anything. */
function hasTextSelectionIn(element: Element) {
  const selection = getSelection()
  return !!selection?.toString().trim() && selection.containsNode(element, true)
}

/** The main part of a row. What it tells of opens in another tab where the browser is asked for that. */
export function InboxRowLink({ row, open, isCurrent }: InboxRowLinkProps) {
  const url = linkOf(row.item)
  const follow = (event: MouseEvent) => {
    if (url && !isPlain(event)) return
    event.preventDefault()
    if (!hasTextSelectionIn(event.currentTarget)) open()
  }
  const look = {
    className: 'inbox-row-main',
    'data-swipes': true,
    'aria-current': isCurrent || undefined,
    onClick: follow,
  }
  const content = <InboxRowContent row={row} />
  return url ? (
    <Link to={url} draggable={false} {...look}>
      {content}
    </Link>
  ) : (
    <button type="button" {...look}>
      {content}
    </button>
  )
}
