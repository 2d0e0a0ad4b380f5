import { FieldTypeIcon } from '#client/ui/fields/FieldTypeIcon.tsx'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaLink } from '#client/ui/icons/RiridaLink.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaStatusCircle } from '#client/ui/icons/RiridaStatusCircle.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'

const TASK_VIEW_FIELD_ICONS: Record<string, RiridaIcon | undefined> = {
  name: RiridaPlainTasks,
  updated: RiridaActivity,
  assignee: RiridaUser,
  due: RiridaPlainCalendar,
  priority: RiridaFlag,
  status: RiridaStatusCircle,
  comments: RiridaPlainChat,
  files: RiridaAttachment,
  created: RiridaPlainCalendar,
  task_number: RiridaLink,
  type: RiridaPlainTasks,
  tags: RiridaTag,
}

/** Stands before the name of a field that tasks can show. */
export function TaskFieldIcon({ id, fieldType }: { id: string; fieldType?: string }) {
  if (fieldType) return <FieldTypeIcon type={fieldType} />
  const Icon = TASK_VIEW_FIELD_ICONS[id] ?? RiridaPlainTasks
  return <Icon size={16} className="flex-none text-muted" aria-hidden />
}
