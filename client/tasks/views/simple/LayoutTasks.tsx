import '#client/tasks/views/simple/simple.css'
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/views/simple/copy.ts'
import type { useLayoutTasks } from '#client/tasks/views/simple/useLayoutTasks.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface LayoutTasksProps {
  found: Pick<ReturnType<typeof useLayoutTasks>, 'tasks' | 'count' | 'isLoading' | 'error' | 'reload'>
  /** More do not fit into what is drawn of them. */
  most: number
  children: (tasks: readonly RecordOf<'Task'>[]) => ReactNode
}

/** The first tasks of a list, with a word about the others. */
export function LayoutTasks({ found, most, children }: LayoutTasksProps) {
  const t = useText()
  const { language } = useLanguage()
  const { tasks, count, isLoading, error, reload } = found
  if (!tasks.length && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  const shown = tasks.slice(0, most)
  return (
    <>
      {children(shown)}
      {count > most && (
        <p className="simple-rest">
          {t('The first {0} of {1} tasks', most.toLocaleString(language), count.toLocaleString(language))}
        </p>
      )}
    </>
  )
}
