import type { ReactNode } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { BlockedBadge } from '#client/tasks/BlockedBadge.tsx'
import { useText } from '#client/tasks/copy.ts'
import { FieldValue } from '#client/tasks/fields/FieldValue.tsx'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { useTaskTypes } from '#client/ui/status/useTaskTypes.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { fieldValueOf } from '#common/fields/customFields.ts'
import { isTaskBlocked } from '#common/links/taskLinks.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { TASK_VIEW_FIELDS, taskViewFieldLabel } from '#common/tasks/viewPreferences.ts'

interface FactProps {
  task: RecordOf<'Task'>
}

const facts: Record<string, (props: FactProps) => ReactNode> = {
  created: function Created({ task }) {
    return useDates().formatDate(task.created_date)
  },
  task_number: ({ task }) => task.task_code && <span dir="ltr">{task.task_code}</span>,
  type: function Type({ task }) {
    return <bdi>{useTaskTypes(task.workspace_id).labelOf(task.task_type)}</bdi>
  },
  tags: ({ task }) => <TagPills value={task.tags} spaceId={task.space_id} listId={task.list_id} />,
}
/** Nobody needs to be told what these are. */
const plain = ['task_number', 'tags']

/** What a card has no place for: that the task has to wait, and what somebody has chosen to see. */
export function CardFacts({ task, status }: FactProps & { status?: StatusRecord }) {
  const t = useText()
  const { language } = useLanguage()
  const { fields, customFields, placeOf } = useTaskTable()
  const { hasField } = placeOf(task)
  const shown = fields.flatMap(id => {
    const Fact = facts[id]
    const known = TASK_VIEW_FIELDS.find(field => field.id === id)
    if (Fact && known) return { id, name: taskViewFieldLabel(known, language), value: <Fact task={task} /> }
    const field = customFields.find(custom => id === `custom:${custom.id}`)
    return field && hasField?.(field) !== false
      ? { id, name: field.name, value: <FieldValue field={field} value={fieldValueOf(task, field)} /> }
      : []
  })
  const isBlocked = isTaskBlocked(task)
  if (!shown.length && !status && !isBlocked) return null
  return (
    <dl className="task-card-facts">
      {(status || isBlocked) && (
        <div>
          <dt className="sr-only">{t('Status')}:</dt>
          {status && (
            <dd>
              <StatusPill status={status} />
            </dd>
          )}
          {isBlocked && (
            <dd>
              <BlockedBadge task={task} />
            </dd>
          )}
        </div>
      )}
      {shown.map(({ id, name, value }) => (
        <div key={id}>
          <dt className={plain.includes(id) ? 'sr-only' : undefined}>
            <bdi>{name}</bdi>:
          </dt>
          <dd>{value}</dd>
        </div>
      ))}
    </dl>
  )
}
