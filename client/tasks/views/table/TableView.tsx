import '#client/tasks/views/table/table.css'
import { type ComponentProps, type CSSProperties, useMemo } from 'react'
import { columnWidths } from '#client/tasks/rows/fitColumns.ts'
import { TaskSections } from '#client/tasks/rows/TaskSections.tsx'
import { TaskHead } from '#client/tasks/TaskHead.tsx'
import { TaskTableContext, useTaskTable } from '#client/tasks/TaskTable.tsx'
import { resolveVisibleTaskFields, type TaskViewField } from '#common/tasks/viewPreferences.ts'

interface TableViewProps extends ComponentProps<typeof TaskSections> {
  /** What the columns are called. */
  catalogue: readonly TaskViewField[]
}

/**
 * Tasks with all columns that somebody wants, however narrow the window is: it scrolls sideways, and the names stay. It stands
 * in a `TaskTable`. A phone shows cards.
 */
export function TableView({ catalogue, ...sections }: TableViewProps) {
  const table = useTaskTable()
  const { visibleFields, showColumns } = sections.preferences
  const columns = resolveVisibleTaskFields(visibleFields, catalogue).join(' ')
  const wide = useMemo(
    () => ({ ...table, columns: columns.split(' '), hiddenColumns: [], nameWidth: 300 }),
    [table, columns],
  )
  if (table.isPhone) return <TaskSections {...sections} />
  return (
    <TaskTableContext value={wide}>
      <div className="row-grid">
        <div style={{ '--row-columns': columnWidths(wide.columns) } as CSSProperties}>
          {showColumns && <TaskHead catalogue={catalogue} onChange={sections.onChange} />}
          <TaskSections {...sections} />
        </div>
      </div>
    </TaskTableContext>
  )
}
