import { useState } from 'react'
import { useToday } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { TODAY_GROUPS, type TodayGroup } from '#client/tasks/my-tasks/buildTodayGroups.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import type { MyTasksView } from '#client/tasks/my-tasks/tabs.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { TaskGroup } from '#client/tasks/TaskGroup.tsx'
import { TaskRows } from '#client/tasks/TaskRows.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface DayGroup {
  group: TodayGroup | 'completed'
  tasks: readonly RecordOf<'Task'>[]
  /** Nobody knows of further ones. */
  isWhole: boolean
}

interface DayGroupsProps extends Pick<MyTasksView, 'preferences' | 'onChange' | 'onAdd'> {
  groups: readonly DayGroup[]
  /** The one whose number somebody has followed: the others are folded then. */
  wanted: string | null
  loadMore: () => void
}

/** The folded groups stand among the statuses that are folded in other tabs. */
const keyOf = (group: DayGroup['group']) => `due_${group}`

/** Tasks below the days on which they are due. */
export function DayGroups(props: DayGroupsProps) {
  const { groups, wanted, loadMore, preferences, onChange, onAdd } = props
  const t = useText()
  const { language } = useLanguage()
  const today = useToday()
  const [foldedNow, setFoldedNow] = useState(() =>
    TODAY_GROUPS.some(group => group === wanted)
      ? TODAY_GROUPS.filter(group => group !== wanted).map(keyOf)
      : undefined,
  )
  const folded = foldedNow ?? preferences.collapsedGroups
  const fold = (keys: string[]) => (foldedNow ? setFoldedNow(keys) : onChange({ collapsedGroups: keys }))

  const words: Record<DayGroup['group'], [label: string, hint: string]> = {
    today: [t('Today'), t('Nothing is left for today.')],
    overdue: [t('Overdue'), t('Nothing is late.')],
    next: [t('Next'), t('Nothing is planned after today.')],
    unscheduled: [t('Unscheduled'), t('Every task has a date.')],
    closed: [t('Closed'), t('Nothing is closed.')],
    completed: [t('Completed'), ''], // it never stands there empty
  }
  return groups.map(({ group, tasks, isWhole }) => {
    const [label, hint] = words[group]
    const key = keyOf(group)
    const isFolded = folded.includes(key)
    const others = folded.filter(each => each !== key)
    const isLate = group === 'overdue' && tasks.length > 0
    return (
      <TaskGroup
        key={group}
        label={label}
        title={
          <span className="my-tasks-group" data-late={isLate}>
            {label}
          </span>
        }
        count={`${tasks.length.toLocaleString(language)}${isWhole ? '' : '+'}`}
        isFolded={isFolded}
        onFold={() => fold(isFolded ? others : [...others, key])}
        onAdd={onAdd && group === 'today' ? () => openTaskCreation({ values: { due_date: today } }) : undefined}
      >
        {!isFolded && <TaskRows tasks={tasks} onNearEnd={isWhole ? undefined : loadMore} />}
        {!isFolded && !tasks.length && isWhole && <p className="my-tasks-hint">{hint}</p>}
      </TaskGroup>
    )
  })
}
