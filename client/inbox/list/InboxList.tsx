import './InboxList.css'
import { type KeyboardEvent, useCallback, useState } from 'react'
import type { InboxGroup } from '#client/inbox/list/inboxGroups.ts'
import { InboxSwipeRow } from '#client/inbox/list/InboxSwipeRow.tsx'
import { WorkspaceMark } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'

interface InboxListProps {
  groups: readonly InboxGroup[]
  nameOf: (workspaceId: string) => string
  workspaces: readonly RecordOf<'Workspace'>[]
  /** The key of the row that is open beside the list. */
  current?: string
  leavesWhenRead: boolean
  open: (row: InboxRow) => void
}

/** The arrows lead from row to row, across all groups. */
function moveFocus(event: KeyboardEvent) {
  const step = { ArrowDown: 1, ArrowUp: -1 }[event.key]
  const links = step ? [...event.currentTarget.querySelectorAll<HTMLElement>('.inbox-row-main')] : []
  const at = links.findIndex(link => link.closest('li')!.contains(event.target as Node))
  const next = links[at + (step ?? 0)]
  if (at < 0 || !next) return
  event.preventDefault()
  next.focus()
}

/** What is near the end of what is drawn has more drawn. To draw thousands of rows at once would hold the page up. */
const step = 200

/** The first rows of some groups. */
function firstRows(groups: readonly InboxGroup[], count: number) {
  const first: InboxGroup[] = []
  let left = count
  for (const { workspaceId, rows } of groups) {
    if (left <= 0) return first
    first.push({ workspaceId, rows: rows.length > left ? rows.slice(0, left) : rows })
    left -= rows.length
  }
  return first
}

/** The rows of a lane, each under its workspace if there are several. */
export function InboxList({ groups, nameOf, workspaces, current, leavesWhenRead, open }: InboxListProps) {
  const draw = useCallback(
    (row: InboxRow) => (
      <InboxSwipeRow
        key={row.key}
        row={row}
        isCurrent={row.key === current}
        leavesWhenRead={leavesWhenRead}
        open={open}
      />
    ),
    [current, leavesWhenRead, open],
  )
  const [count, setCount] = useState(step)
  const drawn = firstRows(groups, count)
  const drawMore = useCallback(() => setCount(count => count + step), [])
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the rows take the keys, wherever in them the focus is
    <div className="inbox-list" onKeyDown={moveFocus}>
      {drawn.map(({ workspaceId, rows }, at) => (
        <section key={workspaceId} aria-label={nameOf(workspaceId)}>
          {groups.length > 1 && (
            <h2 className="inbox-list-group">
              {workspaceId && <WorkspaceMark workspace={workspaces.find(({ id }) => id === workspaceId)} />}
              <bdi className="truncate">{nameOf(workspaceId)}</bdi>
            </h2>
          )}
          <LongList as="ul" rows={rows} rowHeight="52px" onNearEnd={at === drawn.length - 1 ? drawMore : undefined}>
            {draw}
          </LongList>
        </section>
      ))}
    </div>
  )
}
