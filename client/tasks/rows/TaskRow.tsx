import { type CSSProperties, useState } from 'react'
import { Link } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { taskDragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { BlockedBadge } from '#client/tasks/BlockedBadge.tsx'
import { useText } from '#client/tasks/copy.ts'
import { StatusCell, TaskCell } from '#client/tasks/rows/cells.tsx'
import { RowCell } from '#client/tasks/rows/RowCell.tsx'
import { RowTags } from '#client/tasks/rows/RowTags.tsx'
import { RowTitle } from '#client/tasks/rows/RowTitle.tsx'
import type { TaskFamilyState } from '#client/tasks/rows/TaskFamily.tsx'
import { useTaskRow } from '#client/tasks/rows/useTaskRow.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { RiridaListTree } from '#client/ui/icons/RiridaListTree.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

const TaskTagPicker = lazyPage(
  async () => ({ default: (await import('#client/tasks/TaskTagPicker.tsx')).TaskTagPicker }),
  'TaskTagPicker',
)

export interface TaskRowProps {
  task: RecordOf<'Task'>
  /** In how many other tasks it lies here. */
  depth: number
  family: TaskFamilyState
}

/** One task of a table. Each value is changed where it stands, by those who may. */
export function TaskRow({ task, depth, family }: TaskRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const { columns } = useTaskTable()
  const row = useTaskRow(task, family.addSubtask)
  const { can, isRenaming } = row
  const { subtasks, isExpanded } = family
  /** Most rows are only read, and need no tools, unless a finger has to see them. */
  const [isReached, setIsReached] = useState(() => window.matchMedia('(hover: none)').matches)
  const reach = () => setIsReached(true)
  return (
    <div
      className={classNames('row-table-row', row.isComplete && 'is-complete')}
      style={depth ? ({ '--depth': depth } as CSSProperties) : undefined}
      onPointerEnter={reach}
      onFocus={reach}
      {...taskDragSourceProps(task, can.canEdit)}
      {...row.menuOpeners}
    >
      {subtasks > 0 && (
        <button
          type="button"
          className="row-table-fold"
          aria-expanded={isExpanded}
          aria-label={t('Subtasks')}
          onClick={family.toggle}
        >
          <ChevronRightGlyph />
        </button>
      )}
      <div className="row-table-name">
        <StatusCell row={row} />
        {isRenaming ? (
          <RowTitle title={task.title} onEnd={row.endRenaming} />
        ) : (
          <>
            <Link
              to={taskAddress(task.id)}
              dir="auto"
              className="row-table-title"
              onPointerEnter={preloadTaskDetail}
              onFocus={preloadTaskDetail}
            >
              {task.title}
            </Link>
            <BlockedBadge task={task} />
            {subtasks > 0 && (
              <span className="row-table-count" data-tooltip={t('Subtasks')}>
                <RiridaListTree size={12} className="rtl:-scale-x-100" />
                {subtasks.toLocaleString(language)}
              </span>
            )}
            {!columns.includes('tags') && <RowTags task={task} />}
            {/* What lies in another row lies where that does. */}
            {!depth && row.caption && (
              <span className="row-table-caption" title={row.caption}>
                <bdi>{row.caption}</bdi>
              </span>
            )}
            {can.canEdit && isReached && (
              // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- these are no fields of a form
              <span role="group" aria-label={t('Quick task actions')} className="row-table-tools">
                <RiridaIconButton label={t('Add subtask')} data-row-key="add" onClick={family.addSubtask}>
                  <RiridaListTree size={14} className="rtl:-scale-x-100" />
                </RiridaIconButton>
                <RowCell
                  layer={TaskTagPicker}
                  options={{
                    value: task.tags,
                    spaceId: task.space_id,
                    listId: task.list_id,
                    onChange: (tags: string[]) => row.change({ tags }),
                  }}
                  aria-label={t('Edit tags')}
                  data-tooltip={t('Edit tags')}
                  className="rd-icon-button rd-touch"
                >
                  <RiridaTag size={14} />
                </RowCell>
                <RiridaIconButton label={t('Rename')} data-row-key="rename" onClick={row.rename}>
                  <RiridaPencil size={14} />
                </RiridaIconButton>
              </span>
            )}
          </>
        )}
      </div>
      {columns.slice(1).map(field => (
        <TaskCell key={field} field={field} row={row} />
      ))}
      <RiridaIconButton
        label={t('More actions')}
        aria-haspopup="menu"
        className="row-table-more"
        onClick={event => {
          const { left, right, bottom } = event.currentTarget.getBoundingClientRect()
          row.openMenu(document.dir === 'rtl' ? right : left, bottom)
        }}
      >
        {isReached && <RiridaMore size={16} />}
      </RiridaIconButton>
    </div>
  )
}
