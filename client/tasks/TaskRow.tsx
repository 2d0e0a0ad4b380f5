import { memo, useState } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { taskDragSourceProps } from '#client/spaces/shared/hierarchyDrag.ts'
import { useText } from '#client/tasks/copy.ts'
import { changeTask } from '#client/tasks/data.ts'
import { preloadTaskDetail, taskAddress } from '#client/tasks/shared/openTask.ts'
import { StatusMenu } from '#client/tasks/StatusMenu.tsx'
import { RiridaExpand } from '#client/ui/icons/RiridaExpand.ts'
import { RiridaGrip } from '#client/ui/icons/RiridaGrip.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>

/** A task whose title and status are changed in place, by those who may. */
export const TaskRow = memo(function TaskRow({ task }: { task: Task }) {
  const t = useText()
  const { language } = useLanguage()
  const { canEditTasks } = useWorkspaceAccess()
  const [problem, setProblem] = useState<unknown>()
  const change = (seen: Task, patch: Patch<'Task'>) => {
    setProblem(undefined)
    changeTask(seen, patch).catch(setProblem)
  }
  return (
    <tr
      className="group relative h-row border-b border-grid max-md:h-touch"
      {...taskDragSourceProps(task, canEditTasks)}
    >
      <td>
        {canEditTasks && (
          <RiridaGrip
            size={16}
            className="absolute -start-lg my-sm cursor-grab text-muted opacity-0 group-hover:opacity-100 max-md:hidden"
          />
        )}
        <span className="flex items-center">
          <TitleField task={task} onChange={change} />
          <Link
            to={taskAddress(task.id)}
            aria-label={t('Open {0}', task.title)}
            data-tooltip={t('Open')}
            onPointerEnter={preloadTaskDetail}
            className="rd-icon-button rd-touch flex-none md:not-focus-visible:not-group-hover:opacity-0"
          >
            <RiridaExpand size={16} />
          </Link>
        </span>
        {!!problem && (
          <p role="alert" className="pb-xs type-caption text-danger">
            {localizeUiError(problem, language)}
          </p>
        )}
      </td>
      <td>
        <StatusMenu task={task} onChange={status => change(task, { status })} />
      </td>
    </tr>
  )
})

interface TitleFieldProps {
  task: Task
  onChange: (seen: Task, patch: Patch<'Task'>) => void
}

/** Shows what others make of the title, until the person types. */
function TitleField({ task, onChange }: TitleFieldProps) {
  const t = useText()
  const { canEditTasks } = useWorkspaceAccess()
  const [draft, setDraft] = useState<{ title: string; seen: Task }>()

  function save() {
    setDraft(undefined)
    const title = draft?.title.trim()
    if (draft && title && title !== draft.seen.title) onChange(draft.seen, { title })
  }

  return (
    <input
      aria-label={t('Title')}
      dir="auto"
      readOnly={!canEditTasks}
      value={draft?.title ?? task.title}
      onChange={event => setDraft({ title: event.target.value, seen: draft?.seen ?? task })}
      onBlur={save}
      onKeyDown={event => {
        if (event.key === 'Enter') save()
        if (event.key === 'Escape') setDraft(undefined)
      }}
      className="-mx-xs h-control w-full truncate rounded-md px-xs not-read-only:hover:bg-hover max-md:h-touch ltr:text-left rtl:text-right"
    />
  )
}
