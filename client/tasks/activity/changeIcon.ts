import type { Change } from '#client/tasks/activity/timeline.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaStatusReview } from '#client/ui/icons/RiridaStatusReview.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'
import { RiridaUserMinus } from '#client/ui/icons/RiridaUserMinus.ts'

const icons: { [field: string]: RiridaIcon | undefined } = {
  status: RiridaStatusReview,
  attachments: RiridaAttachment,
  description: RiridaStickyNote,
  start_date: RiridaPlainCalendar,
  due_date: RiridaPlainCalendar,
  end_date: RiridaPlainCalendar,
}

const countOf = (value: unknown) => (Array.isArray(value) ? value.length : 0)

/** What kind of change it was, at a glance. */
export function changeIcon({ action, field, from, to }: Pick<Change, 'action' | 'field' | 'from' | 'to'>): RiridaIcon {
  if (action === 'task.created') return RiridaPlus
  if (field === 'assignee_emails') return countOf(to) < countOf(from) ? RiridaUserMinus : RiridaUserCheck
  return icons[field] ?? RiridaActivity
}
