import type { ReactNode } from 'react'
import { useText } from '#client/tasks/detail/copy.ts'
import { SidePanelHandle } from '#client/tasks/detail/SidePanelHandle.tsx'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { TaskLocationBreadcrumb } from '#client/tasks/detail/TaskLocationBreadcrumb.tsx'
import { TaskMenu } from '#client/tasks/detail/TaskMenu.tsx'
import type { DetailLayout } from '#client/tasks/detail/useDetailLayout.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ConnectedCrmRecords } from '#client/ui/frame/ConnectedCrmRecords.tsx'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'

interface TaskDetailHeaderProps {
  layout: DetailLayout
  /** On a phone a task is a page, which one leaves by going back. */
  onBack?: () => void
  children: ReactNode
}

/** Where the task lies, and what can be done with it as a whole. */
export function TaskDetailHeader({ layout, onBack, children }: TaskDetailHeaderProps) {
  const t = useText()
  const { task } = useTaskDetail()
  const copyCode = (code: string) =>
    attempt(
      async () => {
        await writeClipboardText(code)
        toast({ title: t('Task code copied') })
      },
      { failed: t('The task code was not copied.') },
    )
  return (
    <header className="task-detail-topbar">
      {onBack && (
        <RiridaIconButton label={t('Back')} onClick={onBack}>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
        </RiridaIconButton>
      )}
      {layout.mode === 'side' && !layout.isCompact && <SidePanelHandle onDock={side => layout.chooseDock(side)} />}
      {onBack ? (
        <span className="flex-1" />
      ) : (
        <TaskLocationBreadcrumb task={task} includeWorkspace className="flex-1" />
      )}
      <ConnectedCrmRecords sourceEntity="Task" sourceId={task.id} workspaceId={task.workspace_id} />
      {task.task_code && (
        <Chip dir="ltr" data-tooltip={t('Copy task code')} onClick={() => copyCode(task.task_code!)}>
          {task.task_code}
        </Chip>
      )}
      <Slot name="TaskHeader" with={{}} />
      <TaskMenu layout={layout} />
      {children}
    </header>
  )
}
