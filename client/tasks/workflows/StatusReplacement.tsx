import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/workflows/copy.ts'
import { STATUS_GROUPS, type StatusRow } from '#client/tasks/workflows/statusRows.ts'
import { BeforeAfterRow, ReviewDialog } from '#client/ui/feedback/ReviewDialog.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import {
  Select,
  SelectContent,
  SelectGroup,
  SelectItem,
  SelectLabel,
  SelectTrigger,
  SelectValue,
} from '#client/ui/kit/Select.tsx'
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
export function StatusReplacement(props: StatusReplacementProps) {
  const { used, before, rows, error, isSaving, onCancel, onReplace } = props
  const t = useText()
  const [targets, setTargets] = useState<Record<string, string>>({})
  const isComplete = used.every(({ value }) => rows.some(row => row.value === targets[value]))
  return (
    <ReviewDialog
      open
      onOpenChange={isOpen => isOpen || onCancel()}
      title={t('Different statuses')}
      description={t(
        'These removed statuses are still used. Choose a new status for their tasks before applying the workflow.',
      )}
      footer={
        <>
          <Button variant="outline" disabled={isSaving} onClick={onCancel}>
            {t('Cancel')}
          </Button>
          <Button busy={isSaving} disabled={!isComplete} onClick={() => onReplace(targets)}>
            {isSaving ? t('Replacing…') : t('Replace and apply')}
          </Button>
        </>
      }
    >
      {used.map(status => {
        const removed = before.find(row => row.value === status.value) ?? { value: status.value }
        return (
          <BeforeAfterRow
            key={status.value}
            before={
              <>
                <small className="block text-muted">{t('Old status')}</small>
                <StatusName status={removed} />
                <small className="block text-muted">
                  <TaskCount {...status} />
                </small>
              </>
            }
            after={
              <>
                <small className="block text-muted">{t('New status')}</small>
                <ReplacementPicker
                  removed={removed}
                  rows={rows}
                  value={targets[status.value] ?? ''}
                  onChange={target => setTargets({ ...targets, [status.value]: target })}
                />
              </>
            }
          />
        )
      })}
      {error && <Notice tone="danger">{error}</Notice>}
    </ReviewDialog>
  )
}

function TaskCount({ affected_task_count: tasks, affected_subtask_count: subtasks }: Used) {
  const t = useText()
  const ofTasks = tasks === 1 ? t('{0} task', tasks) : t('{0} tasks', tasks)
  const ofSubtasks = subtasks === 1 ? t('{0} subtask', subtasks) : t('{0} subtasks', subtasks)
  if (!subtasks) return ofTasks
  return tasks ? t('{0} and {1}', ofTasks, ofSubtasks) : ofSubtasks
}

interface ReplacementPickerProps {
  removed: StatusRecord
  rows: StatusRow[]
  value: string
  onChange: (value: string) => void
}

function ReplacementPicker({ removed, rows, value, onChange }: ReplacementPickerProps) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <Select value={value} onValueChange={onChange}>
      <SelectTrigger aria-label={t('Choose replacement for {0}', localizedStatusLabel(removed, language))}>
        <SelectValue placeholder={t('Select status')} />
      </SelectTrigger>
      <SelectContent className="status-replacements">
        {STATUS_GROUPS.map(({ id, label }) => {
          const group = rows.filter(row => row.group === id)
          if (!group.length) return null
          return (
            <SelectGroup key={id}>
              <SelectLabel>{t(label)}</SelectLabel>
              {group.map(row => (
                <SelectItem key={row.value} value={row.value}>
                  <StatusName status={row} />
                </SelectItem>
              ))}
            </SelectGroup>
          )
        })}
      </SelectContent>
    </Select>
  )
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
