import { useToday } from '#client/core/text/clock.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/create/copy.ts'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import ChoiceMenu from '#client/tasks/editors/ChoiceMenu.tsx'
import DayPicker from '#client/tasks/editors/DayPicker.tsx'
import PeopleMenu from '#client/tasks/editors/PeopleMenu.tsx'
import { TagPills } from '#client/tasks/shared/TagPills.tsx'
import { TaskTagPicker } from '#client/tasks/shared/TaskTagPicker.tsx'
import { RiridaCalendar } from '#client/ui/icons/RiridaCalendar.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { StatusPill } from '#client/ui/status/StatusPill.tsx'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { TaskPriorityFlag } from '#client/ui/status/TaskPriorityFlag.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import { DEFAULT_TASK_PRIORITY_FLAGS, describeTaskPriority } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { uniqueTagNames } from '#common/tasks/taskTags.ts'

interface TaskChoicesProps {
  task: NewTask
  status: StatusRecord
  /** Those that its list has. */
  statuses: readonly StatusRecord[]
  /** Whose tags are offered. */
  spaceId?: string
  onChange: (patch: Partial<NewTask>) => void
}

/** What is chosen for a new task. Each says what it is for until somebody has chosen. */
export function TaskChoices({ task, status, statuses, spaceId, onChange }: TaskChoicesProps) {
  const t = useText()
  const { language } = useLanguage()
  const priority = describeTaskPriority(task.priority, language)
  const tags = uniqueTagNames(task.tags)
  return (
    <div className="task-creation-choices">
      <ChoiceMenu
        value={status.value ?? ''}
        options={statuses.map(option => ({ value: option.value ?? '', look: <StatusPill status={option} /> }))}
        onChange={value => onChange({ status: value })}
      >
        <Chip aria-label={`${t('Status')}: ${localizedStatusLabel(status, language)}`}>
          <StatusProgressCircle status={status} size={14} aria-hidden />
          <bdi>{localizedStatusLabel(status, language)}</bdi>
        </Chip>
      </ChoiceMenu>
      <People
        emails={task.assignee_emails ?? []}
        workspaceId={task.workspace_id}
        onChange={assignee_emails => onChange({ assignee_emails })}
      />
      <Day label={t('Due date')} value={task.due_date} onChange={due_date => onChange({ due_date })} />
      <ChoiceMenu
        value={task.priority ?? ''}
        options={DEFAULT_TASK_PRIORITY_FLAGS.map(({ value }) => ({ value, look: <TaskPriorityFlag value={value} /> }))}
        onChange={value => onChange({ priority: value === task.priority ? null : value })}
      >
        <Chip aria-label={task.priority ? `${t('Priority')}: ${priority.label}` : undefined}>
          {task.priority ? (
            <TaskPriorityFlag value={task.priority} />
          ) : (
            <>
              <RiridaFlag size={14} />
              {t('Priority')}
            </>
          )}
        </Chip>
      </ChoiceMenu>
      <TaskTagPicker value={task.tags} spaceId={spaceId} canManageTags onChange={tags => onChange({ tags })}>
        <Chip aria-label={tags.length ? `${t('Labels')}: ${tags.join(', ')}` : undefined}>
          {tags.length ? (
            <TagPills value={task.tags} spaceId={spaceId} />
          ) : (
            <>
              <RiridaTag size={14} />
              {t('Labels')}
            </>
          )}
        </Chip>
      </TaskTagPicker>
      <Day label={t('Start date')} value={task.start_date} onChange={start_date => onChange({ start_date })} />
    </div>
  )
}

interface PeopleProps {
  emails: string[]
  workspaceId: string
  onChange: (emails: string[]) => void
}

function People({ emails, workspaceId, onChange }: PeopleProps) {
  const t = useText()
  const { members } = useMemberDirectory(workspaceId)
  const people = emails.map(email => members.find(member => normalizeEmail(member.email) === email) ?? { email })
  const names = people.map(personName)
  return (
    <PeopleMenu
      selected={emails}
      workspaceId={workspaceId}
      onToggle={(email, isSelected) =>
        onChange(isSelected ? [...emails, email] : emails.filter(other => other !== email))
      }
    >
      <Chip aria-label={names.length ? `${t('Assignee')}: ${names.join(', ')}` : undefined}>
        {people.length ? (
          people.slice(0, 3).map((profile, at) => <PersonAvatar key={emails[at]} profile={profile} size={18} />)
        ) : (
          <RiridaUser size={14} />
        )}
        <bdi>{names.length > 1 ? names.length.toLocaleString() : (names[0] ?? t('Assignee'))}</bdi>
      </Chip>
    </PeopleMenu>
  )
}

interface DayProps {
  label: string
  value: string | null | undefined
  onChange: (day: string | null) => void
}

function Day({ label, value, onChange }: DayProps) {
  const dayLabel = useDayLabel()
  const today = useToday()
  const shown = value && dayLabel(value, today)
  return (
    <DayPicker label={label} value={value ?? null} onChange={onChange}>
      <Chip aria-label={shown ? `${label}: ${shown}` : undefined}>
        <RiridaCalendar size={14} />
        {shown || label}
      </Chip>
    </DayPicker>
  )
}
