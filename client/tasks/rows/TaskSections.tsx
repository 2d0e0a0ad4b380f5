import { countTasks } from '#client/tasks/list/chooseStatuses.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { NewTasks, SectionTasks, TaskSection } from '#client/tasks/rows/TaskSection.tsx'
import type { ListedTasks } from '#client/tasks/rows/useSectionTasks.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'
import type { TaskViewPreferences } from '#common/tasks/viewPreferences.ts'

interface TaskSectionsProps extends ListedTasks {
  /** The statuses that show, in their order. */
  sections: readonly CountedStatus[]
  /** What tasks store for these, if others do not show. */
  values?: readonly string[]
  preferences: TaskViewPreferences
  onChange: (patch: Partial<TaskViewPreferences>) => void
  /** The status of the section in which new tasks are being written. */
  adding?: string | null
  /** Missing for whoever may not add any. */
  onAdd?: (status: string | null) => void
}

/** The rows of a `TaskTable`, below a heading for each status if the person wants that. */
export function TaskSections({
  sections,
  values,
  preferences,
  onChange,
  adding = null,
  onAdd,
  ...tasks
}: TaskSectionsProps) {
  const { groupBy, collapsedGroups } = preferences
  if (groupBy === 'none')
    return (
      <>
        {adding !== null && <NewTasks listId={tasks.listId} status={adding} onClose={() => onAdd?.(null)} />}
        <SectionTasks {...tasks} count={countTasks(sections)} values={values} />
      </>
    )
  return sections.map(section => {
    const value = section.status.value ?? ''
    const key = statusKey(value)
    const isFolded = collapsedGroups.includes(key)
    const others = collapsedGroups.filter(each => each !== key)
    return (
      <TaskSection
        key={value}
        {...tasks}
        counted={section}
        isFolded={isFolded}
        onFold={() => onChange({ collapsedGroups: isFolded ? others : [...others, key] })}
        isAdding={adding === value}
        onAdd={onAdd && (isAdding => onAdd(isAdding ? value : null))}
      />
    )
  })
}
