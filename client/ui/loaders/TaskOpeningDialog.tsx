/*
 * Opens a dialog at the place of a task's panel and fills it with TaskOpeningPlaceholder, which
 * shows either the wait or the failure. View mode and dock side are read once when the dialog
 * mounts, while the compact flag follows a media query for as long as it is open. The mode decides
 * the class and the backdrop, and together with the compact flag whether there is one pane or two.
 */
import './TaskOpeningDialog.css'
import { useState, useSyncExternalStore } from 'react'
import { Dialog, DialogContent, DialogDescription, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { useText } from '#client/ui/loaders/copy.ts'
import {
  readTaskDetailSideDock,
  readTaskDetailViewMode,
  TASK_DETAIL_COMPACT_QUERY,
} from '#client/ui/loaders/taskDetailLayout.ts'
import { TaskOpeningPlaceholder } from '#client/ui/loaders/TaskOpeningPlaceholder.tsx'

interface TaskOpeningDialogProps {
  /** What the caller knows of it already. */
  task?: { title?: string; name?: string }
  onClose: () => void
  error?: boolean
  onRetry?: () => void
  permalink?: boolean
}

/**
 * Needs a class for each mode that readTaskDetailViewMode can return, as the result is used as the
 * key.
 */
const modeClasses = { side: 'task-dialog-v2-side', popup: 'task-dialog-v2-regular', full: 'task-dialog-v2-full' }

const compactQuery = () => matchMedia(TASK_DETAIL_COMPACT_QUERY)

/**
 * Each call of matchMedia returns a new object, so the listener has to be removed from the very
 * one it was added to. The function stands outside the component because useSyncExternalStore
 * subscribes anew whenever it is given a different one.
 */
function followCompact(listener: () => void) {
  const query = compactQuery()
  query.addEventListener('change', listener)
  return () => query.removeEventListener('change', listener)
}

const keepFocus = (event: Event) => event.preventDefault()

/** Where a task will open, at once and in the same place. It also says when the task can not be opened. */
export function TaskOpeningDialog({
  task,
  onClose,
  error = false,
  onRetry,
  permalink = false,
}: TaskOpeningDialogProps) {
  const t = useText()
  // The initializer runs on mount only, so the dialog does not change its form while it is open.
  const [mode] = useState(() => readTaskDetailViewMode())
  const [dock] = useState(() => readTaskDetailSideDock())
  // The snapshot is a plain boolean, which compares by value: a new query object on each read
  // causes no extra render.
  const isCompact = useSyncExternalStore(followCompact, () => compactQuery().matches)
  const title = task?.title || task?.name
  return (
    <Dialog open modal={false} historyBack={false} onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent
        hideCloseButton
        hideOverlay
        nonModalBackdrop={mode === 'popup'}
        overlayClassName="task-detail-workspace-backdrop"
        onNonModalBackdropClick={onClose}
        onInteractOutside={keepFocus}
        onOpenAutoFocus={keepFocus}
        onCloseAutoFocus={keepFocus}
        data-task-compact={isCompact}
        data-task-view-mode={mode}
        data-task-panel-side={dock}
        className={`rd-task-detail-panel ririda-panel-strong task-detail-loading-surface ${modeClasses[mode]}`}
      >
        <DialogTitle className="sr-only">{title || t(error ? 'Could not open task' : 'Loading task')}</DialogTitle>
        <DialogDescription className="sr-only">
          {t(error ? 'Try again or return to the previous page' : 'Fetching task details')}
        </DialogDescription>
        <TaskOpeningPlaceholder
          title={title}
          onClose={onClose}
          error={error}
          onRetry={onRetry}
          permalink={permalink}
          singlePane={isCompact || mode === 'side'}
        />
      </DialogContent>
    </Dialog>
  )
}
