import { useText } from '#client/tasks/sections/repeat/copy.ts'
import RepeatDialog from '#client/tasks/sections/repeat/RepeatDialog.tsx'
import { useRepeat } from '#client/tasks/sections/repeat/useRepeat.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The same dialog over any page, for a task that need not be open. */
export default function RepeatTask({ task, onClose }: { task: RecordOf<'Task'>; onClose: () => void }) {
  const t = useText()
  const { running, isLoading, error, reload, save } = useRepeat(task.id)
  if (error)
    return (
      <Dialog open onOpenChange={onClose}>
        <DialogContent aria-describedby={undefined}>
          <DialogHeader>
            <DialogTitle>{t('Repeat')}</DialogTitle>
          </DialogHeader>
          <UnreadRecords error={error} reload={reload} />
        </DialogContent>
      </Dialog>
    )
  return !isLoading && <RepeatDialog task={task} {...running} onSave={save} onClose={onClose} />
}
