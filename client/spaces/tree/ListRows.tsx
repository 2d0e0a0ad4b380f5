/*
 * Puts the lists of one place into a LongList and hands the same array to each ListRow as its
 * siblings, from which a drop works out the new order.
 */
import { ListRow } from '#client/spaces/tree/ListRow.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ListRowsProps {
  lists: readonly RecordOf<'List'>[]
  space: RecordOf<'Space'>
  /**
   * 1 directly in a space, 2 in a folder.
   */
  level: 1 | 2
  currentId: string
}

/** The lists of a space or a folder, in the sidebar. */
export const ListRows = ({ lists, currentId, ...place }: ListRowsProps) => (
  <LongList rows={lists} rowHeight="var(--sidebar-row-h)">
    {list => <ListRow key={list.id} list={list} siblings={lists} isCurrent={list.id === currentId} {...place} />}
  </LongList>
)
