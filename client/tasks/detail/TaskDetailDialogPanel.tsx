import type { ComponentProps } from 'react'
import { classNames } from '#client/ui/kit/classNames.ts'
import { DialogContent } from '#client/ui/kit/Dialog.tsx'

interface TaskDetailDialogPanelProps extends ComponentProps<typeof DialogContent> {
  /** Over the page, beside it, or in its place. */
  mode?: 'regular' | 'side' | 'full'
}

/** The surface on which a task lies open, within a `Dialog`. */
export function TaskDetailDialogPanel({
  mode = 'regular',
  className,
  overlayClassName,
  ...props
}: TaskDetailDialogPanelProps) {
  return (
    <DialogContent
      hideCloseButton
      savesItself
      overlayClassName={classNames('task-detail-workspace-backdrop', overlayClassName)}
      className={classNames('rd-task-detail-panel', `task-dialog-v2-${mode}`, className)}
      {...props}
    />
  )
}
