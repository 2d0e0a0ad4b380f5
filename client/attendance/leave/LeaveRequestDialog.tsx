import './Leave.css'
import { useState } from 'react'
import { useText } from '#client/attendance/leave/copy.ts'
import { LeaveDateFields } from '#client/attendance/leave/LeaveDateFields.tsx'
import { emptyLeaveForm, problemOf, toLeaveForm, toWish, withType } from '#client/attendance/leave/leaveForm.ts'
import { OwnLeave } from '#client/attendance/leave/OwnLeave.tsx'
import { useLeaveLists } from '#client/attendance/leave/useLeaveLists.ts'
import { amendLeaveRequest, setLeave } from '#client/attendance/shared/leaveApi.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useToday } from '#client/core/text/clock.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { ShownLeave } from '#common/attendance/leave/functions.ts'

interface LeaveRequestDialogProps {
  amended?: ShownLeave
  onClose: () => void
}

/** Asks for leave, beside what was asked for before. */
export default function LeaveRequestDialog({ amended, onClose }: LeaveRequestDialogProps) {
  const t = useText()
  const today = useToday()
  const request = useRequest('LEAVE')
  const { reload } = useLeaveLists()
  const [form, setForm] = useState(() => (amended ? toLeaveForm(amended) : emptyLeaveForm))
  const { id, revision, leaveType } = form
  const problem = problemOf(form, today)

  async function save() {
    if (problem === 'range') throw new Error('End time needs to be after start time.')
    const wish = toWish(form)
    const { requiresApproval } =
      id && revision
        ? await request.send(amendLeaveRequest, { ...wish, id, expectedRevision: revision })
        : await request.send(setLeave, { ...wish, allowPastDates: form.allowPastDates })
    reload()
    toast(
      requiresApproval
        ? {
            title: t('Leave request sent'),
            description: t(
              'It will become active after the relevant teams and administrators across all your workspaces approve it.',
            ),
          }
        : { title: t('Leave saved'), description: t('Your leave is now reflected in Attendance.') },
    )
  }

  return (
    <FormDialog
      className="leave-dialog"
      title={id ? t('Change leave') : t('Request leave')}
      description={
        id
          ? t('Whoever has agreed already is asked again.')
          : t('Days are whole days off, hours a part of one. Those who decide are told at once.')
      }
      saveLabel={id ? t('Send again') : t('Send request')}
      canSave={problem !== 'empty' && problem !== 'past'}
      request={request}
      save={save}
      onClose={onClose}
      closeLabel={t('Close')}
      below={<OwnLeave className="leave-mine" onEdit={leave => setForm(toLeaveForm(leave))} />}
    >
      <SegmentedControl
        ariaLabel={t('Kind of leave')}
        value={leaveType}
        onValueChange={value => setForm(withType(form, value))}
        options={[
          { value: 'DAILY', label: t('Days') },
          { value: 'HOURLY', label: t('Hours') },
        ]}
      />
      <LeaveDateFields form={form} onChange={setForm} />
      <FormField label={t('Public reason')} hint={t('Everybody who knows you here can read this.')}>
        <Textarea
          dir="auto"
          rows={2}
          maxLength={1000}
          placeholder={t('Optional')}
          value={form.publicReason}
          onChange={({ target }) => setForm({ ...form, publicReason: target.value })}
        />
      </FormField>
      <FormField label={t('Private note')} hint={t('Only HR and the owner of the workspace read this.')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          placeholder={t('Optional')}
          value={form.note}
          onChange={({ target }) => setForm({ ...form, note: target.value })}
        />
      </FormField>
      {id && (
        <Button type="button" variant="link" onClick={() => setForm(emptyLeaveForm)}>
          {t('Ask for new leave instead')}
        </Button>
      )}
    </FormDialog>
  )
}
