/*
 * Gathers for one task its status, place, sprint and capabilities, together with the actions that
 * change it. The table supplies what is common to the rows, and the task's place in it supplies
 * the statuses and fields. Changes go through one save function; a status change also waits for
 * its result, so that a notice can offer to undo it.
 */
import { type MouseEvent, useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { isControl } from '#client/spaces/shared/hierarchyDrag.ts'
import { openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { useLikelyCapabilities } from '#client/tasks/detail/useTaskCapabilities.ts'
import { tellOfNewStatus } from '#client/tasks/rows/unseenTasks.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import type { Patch, RecordOf } from '#common/core/records.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

export type TaskRowState = ReturnType<typeof useTaskRow>

/** What a row and a card know of their task, and what people do there. */
export function useTaskRow(task: RecordOf<'Task'>, onAddSubtask?: () => void) {
  const { language } = useLanguage()
  const { placeOf, captionOf, sprints, today, columnScope, level: levelOfAll } = useTaskTable()
  // The level of the place wins; that of the whole table fills in where the place has none.
  const { statuses, list, level = levelOfAll, hasField } = placeOf(task)
  const can = useLikelyCapabilities(task, level)
  const save = useTaskFieldEdits(level)
  const [isRenaming, setIsRenaming] = useState(false)
  // A status that is not among the options still gets an object with its value, so that the label
  // and the completeness can be worked out.
  const status = findStatusOption(statuses, task) ?? { value: task.status }

  const change = (patch: Patch<'Task'>) => void save(task, patch)
  async function changeStatus(next: string) {
    const saved = await save(task, { status: next })
    const option = findStatusOption(statuses, { status: next }) ?? { value: next }
    // Without a saved task there is nothing to tell, and nothing to undo.
    if (!saved) return
    tellOfNewStatus(saved, {
      label: localizedStatusLabel(option, language),
      isComplete: isTaskComplete(saved, option),
      undo: () => save(saved, { status: task.status }),
    })
  }
  const rename = can.canEdit ? () => setIsRenaming(true) : undefined
  const openMenu = (x: number, y: number) =>
    openTaskMenu({ task, at: { x, y }, onRename: rename, onAddSubtask, columnScope })
  return {
    task,
    can,
    status,
    statusLabel: localizedStatusLabel(status, language),
    statuses,
    list,
    hasField,
    caption: captionOf?.(task),
    sprint: sprints?.find(({ id }) => id === task.sprint_id)?.name,
    today,
    isComplete: isTaskComplete(task, status),
    change,
    changeStatus,
    rename,
    isRenaming,
    endRenaming: (title?: string) => {
      setIsRenaming(false)
      // An empty title, or none, ends the renaming and leaves the old one.
      if (title) change({ title })
    },
    openMenu,
    menuOpeners: {
      onContextMenu(event: MouseEvent) {
        if (isControl(event.target)) return // fields have a menu of their own
        event.preventDefault()
        openMenu(event.clientX, event.clientY)
      },
    },
  }
}
