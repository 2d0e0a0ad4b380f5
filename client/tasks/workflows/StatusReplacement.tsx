import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { ReplacementDialog } from '#client/tasks/workflows/ReplacementDialog.tsx'
import { STATUS_GROUPS, type StatusRow } from '#client/tasks/workflows/statusRows.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { StatusInUse } from '#common/workflows/functions.ts'

type Used = StatusInUse['affected_statuses'][number]

interface StatusReplacementProps {
  used: Used[]
  /** The statuses before the change. */
  before: StatusRow[]
  /** From these people choose. */
  rows: StatusRow[]
  error: string
  isSaving: boolean
  onCancel: () => void
  onReplace: (targets: Record<string, string>) => void
}

/** Asks which status the tasks of a deleted one are to have. */
export function StatusReplacement({ used, before, rows, ...rest }: StatusReplacementProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <ReplacementDialog
      title={t('Different statuses')}
      description={t(
        'These removed statuses are still used. Choose a new status for their tasks before applying the workflow.',
      )}
      words={{
        before: t('Old status'),
        after: t('New status'),
        select: t('Select status'),
        search: t('Search statuses...'),
        none: t('No statuses found.'),
      }}
      used={used.map(counts => {
        const { value } = counts
        const status = before.find(row => row.value === value) ?? { value }
        return {
          value,
          name: localizedStatusLabel(status, language),
          look: <StatusName status={status} />,
          count: <TaskCount {...counts} />,
        }
      })}
      groups={STATUS_GROUPS.map(({ id, label }) => ({
        label: t(label),
        options: rows
          .filter(({ group }) => group === id)
          .map(row => ({
            value: row.value,
            name: localizedStatusLabel(row, language),
            look: <StatusName status={row} />,
          })),
      })).filter(({ options }) => options.length)}
      {...rest}
    />
  )
}

function TaskCount({ affected_task_count: tasks, affected_subtask_count: subtasks }: Used) {
  const t = useText()
  const ofTasks = tasks === 1 ? t('{0} task', tasks) : t('{0} tasks', tasks)
  const ofSubtasks = subtasks === 1 ? t('{0} subtask', subtasks) : t('{0} subtasks', subtasks)
  if (!subtasks) return ofTasks
  return tasks ? t('{0} and {1}', ofTasks, ofSubtasks) : ofSubtasks
}

function StatusName({ status }: { status: StatusRecord }) {
  const { language } = useLanguage()
  return (
    <span className="flex items-center gap-sm">
      <StatusProgressCircle status={status} aria-hidden />
      <bdi>{localizedStatusLabel(status, language)}</bdi>
    </span>
  )
}
