/*
 * Shows the form for a follow-up task, but first, if an earlier request for one is still open, a
 * dialog that asks to settle it. Whether there was one is noted at the first render. Once it is
 * settled, the dialog closes if the draft holds no changes, and otherwise goes on to the form.
 */
import { useEffect, useState } from 'react'
import { useText } from '#client/crm/records/work/copy.ts'
import { createConnectedWork } from '#client/crm/records/work/data.ts'
import { useNewWork } from '#client/crm/records/work/useNewWork.tsx'
import { TaskFields } from '#client/crm/records/work/WorkFields.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { RequestFooter } from '#client/ui/requests/RequestFooter.tsx'
import { RequestTitle } from '#client/ui/requests/RequestTitle.tsx'

interface FollowUpTaskProps {
  record_id: string
  /** There is one for this: see `NewWork`. */
  recovers?: string
  /** What it is called at first. */
  title?: string
  onClose: () => void
}

/** Makes a task of what is to be done next for a record. */
export default function FollowUpTaskDialog({ record_id, recovers, title, onClose }: FollowUpTaskProps) {
  const t = useText()
  // A recovery has a subject of its own, apart from the ordinary follow-up of the same record.
  const subject = recovers ? `${record_id} ${recovers}` : record_id
  const work = useNewWork(record_id, subject, recovers ? { title: title ?? t('Review customer recovery') } : {})
  const { fields, isChanged, request, discard } = work.draft
  // Nobody knows whether the last one was made. Whoever cancels it goes on with what they had typed.
  const [isChecking] = useState(!!request.open)
  // A fresh form has no open request and no changes either; isChecking keeps it from closing at
  // once.
  const isSettled = isChecking && !request.open && !isChanged
  useEffect(() => {
    // In an effect, because the parent must not be updated while this renders.
    if (isSettled) onClose()
  }, [isSettled, onClose])

  // A request sent from the form below can be open, too. As isChecking is false then, the form
  // stays in place.
  if (isChecking && request.open)
    return (
      <Dialog open onOpenChange={onClose}>
        <DialogContent>
          <DialogHeader>
            <DialogTitle>{t('Confirm previous task creation')}</DialogTitle>
            <DialogDescription>
              <RequestTitle request={request.open} />
            </DialogDescription>
          </DialogHeader>
          <RequestFooter request={request.open} />
        </DialogContent>
      </Dialog>
    )
  // What useNewWork builds does not include recovers, so it is added when sending.
  return (
    <DraftDialog
      title={t('Create follow-up task')}
      description={t(
        'Create a Task Manager task connected to this record. Choose its destination and the information to share.',
      )}
      saveLabel={t('Create and connect task')}
      canSave={work.canSave}
      className="rd-dialog--long md:w-[520px]"
      draft={work.draft}
      save={() => work.make(task => request.send(createConnectedWork, { ...task, recovers }, fields.title))}
      onClose={onClose}
      otherAction={isChanged ? { label: t('Discard draft'), does: discard } : undefined}
    >
      <div className="grid gap-lg md:grid-cols-2">
        <TaskFields work={work} />
      </div>
    </DraftDialog>
  )
}
