/*
 * Puts ConnectedWorkForm into a dialog and has it begin with a meeting. The dialog is open for as
 * long as it is rendered, so the parent must remove it on onClose, which follows both closing and
 * a successful creation.
 */
import ConnectedWorkForm from '#client/crm/records/work/ConnectedWorkForm.tsx'
import { useText } from '#client/crm/records/work/copy.ts'
import { Dialog, DialogContent, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'

/** Makes a meeting that belongs to a record, from wherever that is asked for. */
export default function NewMeetingDialog({ record_id, onClose }: { record_id: string; onClose: () => void }) {
  const t = useText()
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined} className="rd-dialog--long md:w-[560px]">
        <DialogHeader>
          <DialogTitle>{t('Create Task and meeting')}</DialogTitle>
        </DialogHeader>
        <ConnectedWorkForm record_id={record_id} kind="Meeting" onMade={onClose} />
      </DialogContent>
    </Dialog>
  )
}
