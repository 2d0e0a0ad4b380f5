import './InboxList.css'
import { type KeyboardEvent, memo, type ReactNode, useCallback, useState } from 'react'
import type { InboxGroup } from '#client/inbox/list/inboxGroups.ts'
import { InboxSwipeRow } from '#client/inbox/list/InboxSwipeRow.tsx'
import { InboxSubjects } from '#client/inbox/shared/InboxSubjects.tsx'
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
  open: (row: InboxRow, isCurrent: boolean) => void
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

/** So many rows are drawn, and their tasks looked up, at once. */
const block = 100

const known = new WeakMap<readonly InboxRow[], InboxRow[][]>()

/** The same blocks as long as the rows are the same, so that scrolling draws none of them again. */
function blocksOf(rows: readonly InboxRow[]) {
  const blocks =
    known.get(rows) ??
    Array.from({ length: Math.ceil(rows.length / block) }, (_, at) => rows.slice(at * block, (at + 1) * block))
  known.set(rows, blocks)
  return blocks
}

/** The first blocks of some groups. To draw thousands of rows at once would hold the page up. */
function firstBlocks(groups: readonly InboxGroup[], count: number) {
  const first: { workspaceId: string; blocks: InboxRow[][] }[] = []
  let left = count
  for (const { workspaceId, rows } of groups) {
    if (left <= 0) return first
    const blocks = blocksOf(rows).slice(0, left)
    first.push({ workspaceId, blocks })
    left -= blocks.length
  }
  return first
}

interface InboxBlockProps {
  workspaceId: string
  rows: readonly InboxRow[]
  draw: (row: InboxRow) => ReactNode
  onNearEnd?: () => void
}

const InboxBlock = memo(function InboxBlock({ workspaceId, rows, draw, onNearEnd }: InboxBlockProps) {
  return (
    <InboxSubjects workspaceId={workspaceId} items={rows.map(({ item }) => item)}>
      <LongList as="ul" rows={rows} rowHeight="52px" onNearEnd={onNearEnd}>
        {draw}
      </LongList>
    </InboxSubjects>
  )
})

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
  const [count, setCount] = useState(2)
  const drawn = firstBlocks(groups, count)
  const drawMore = useCallback(() => setCount(count => count + 2), [])
  return (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions -- the rows take the keys, wherever in them the focus is
    <div className="inbox-list" onKeyDown={moveFocus}>
      {drawn.map(({ workspaceId, blocks }, at) => (
        <section key={workspaceId} aria-label={nameOf(workspaceId)}>
          {groups.length > 1 && (
            <h2 className="inbox-list-group">
              {workspaceId && <WorkspaceMark workspace={workspaces.find(({ id }) => id === workspaceId)} />}
              <bdi className="truncate">{nameOf(workspaceId)}</bdi>
            </h2>
          )}
          {blocks.map((rows, place) => (
            <InboxBlock
              // oxlint-disable-next-line react/no-array-index-key -- a row that comes in moves all others on by one
              key={place}
              workspaceId={workspaceId}
              rows={rows}
              draw={draw}
              onNearEnd={at === drawn.length - 1 && place === blocks.length - 1 ? drawMore : undefined}
            />
          ))}
        </section>
      ))}
    </div>
  )
}
