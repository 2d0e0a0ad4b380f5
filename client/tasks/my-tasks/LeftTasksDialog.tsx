import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { handOverTasks } from '#client/tasks/data.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { PeopleMultiPicker } from '#client/ui/people/PeopleMultiPicker.tsx'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'

/** The open tasks of somebody who has left, all ticked, and the colleague who gets them. */
export default function LeftTasksDialog({ email, onClose }: { email: string; onClose: () => void }) {
  const t = useText()
  const { user } = useAuth()
  const { colleagues, everybody } = useMemberDirectory()
  const open = { assignee_emails: email, is_completed: false, is_archived: false }
  const { records: tasks, isLoading, error, reload } = useRecords('Task', { query: open, limit: 500 })
  const [kept, setKept] = useState<readonly string[]>([])
  const [to, setTo] = useState('')
  const chosen = tasks.filter(({ id }) => !kept.includes(id))
  const person = everybody.find(each => each.email === email)
  const name = person?.name ?? email
  // Whoever reads an old notice need not give anything away.
  const isBack = !!person?.is_active_workspace_member && !person.is_email_only
  async function save() {
    const { tasks } = await handOverTasks({ from: email, to, task_ids: chosen.map(({ id }) => id) })
    toast({ title: t('Tasks assigned: {0}', tasks) })
  }
  if (isBack)
    return (
      <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
        <DialogContent>
          <DialogHeader>
            <DialogTitle>{t('Open tasks of {0}', name)}</DialogTitle>
            <DialogDescription>{t('{0} is back and can see to them again.', name)}</DialogDescription>
          </DialogHeader>
        </DialogContent>
      </Dialog>
    )
  return (
    <FormDialog
      title={t('Open tasks of {0}', name)}
      saveLabel={t('Assign')}
      canSave={!!to && chosen.length > 0}
      save={save}
      onClose={onClose}
    >
      <div>
        <span className="rd-label">{t('Who gets them')}</span>
        <PeopleMultiPicker
          selectionMode="single"
          fitTrigger
          showSelectedNames
          members={colleagues.filter(person => person.email !== email)}
          currentUserEmail={user?.email}
          selectedEmails={to ? [to] : []}
          onToggle={(email, isChosen) => setTo(isChosen ? email : '')}
          ariaLabel={t('Who gets them')}
          emptyLabel={t('Choose people')}
        />
      </div>
      {!tasks.length &&
        (isLoading || error ? <UnreadRecords error={error} reload={reload} /> : t('No open tasks left'))}
      {tasks.map(({ id, title }) => (
        <Checkbox
          key={id}
          checked={!kept.includes(id)}
          onChange={() => setKept(kept.includes(id) ? kept.filter(each => each !== id) : [...kept, id])}
        >
          <bdi>{title}</bdi>
        </Checkbox>
      ))}
    </FormDialog>
  )
}
