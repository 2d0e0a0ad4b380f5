import { useState } from 'react'
import { type RecordList, useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/sprints/copy.ts'
import { planTask } from '#client/sprints/data.ts'
import { ScrumEmptyNote } from '#client/sprints/shared/ScrumPresentation.tsx'
import { PlannedTasks } from '#client/sprints/space/PlannedTasks.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { PageSearchOf } from '#common/core/search.ts'
import { mentions } from '#common/core/words.ts'

/** Fewer are seen at a glance. */
const MANY = 12

interface ProductBacklogProps {
  search: PageSearchOf<'Task'>
  /** What that finds. */
  waiting: RecordList<'Task'>
  count: number
  workspaceId?: string
  lists: readonly RecordOf<'List'>[]
  canPlan: boolean
  /** Which sprint takes tasks from here. */
  sprint?: RecordOf<'Sprint'>
}

/** What waits to be done, the most important first. */
export function ProductBacklog({ search, waiting, count, workspaceId, lists, canPlan, sprint }: ProductBacklogProps) {
  const t = useText()
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim(), 200)
  const found = useRecords('Task', text ? { ...search, text } : null, { workspaceId })
  const shown = text ? found : waiting
  // What is at hand shows at once, also without a connection.
  const isKnown = !text || (!found.isLoading && !found.error)
  const tasks = isKnown ? shown.records : waiting.records.filter(({ title }) => mentions([title], text))
  const [first] = waiting.records
  const putFirst = (task: RecordOf<'Task'>) =>
    void attempt(() => planTask(task, { backlog_order: (first?.backlog_order ?? 0) - 1 }), {
      failed: t('The task was not moved'),
    })

  return (
    <>
      {count > MANY && (
        <RiridaSearchInput
          aria-label={t('Search tasks')}
          placeholder={t('Search tasks')}
          value={typed}
          onChange={event => setTyped(event.target.value)}
          className="mb-sm max-w-[280px]"
        />
      )}
      {tasks.length ? (
        <PlannedTasks
          key={text}
          tasks={tasks}
          total={text ? undefined : count}
          lists={lists}
          canPlan={canPlan}
          target={sprint}
          putFirst={putFirst}
          firstId={first?.id}
          onNearEnd={shown.hasMore ? shown.loadMore : undefined}
        />
      ) : shown.isLoading || shown.error ? (
        <UnreadRecords error={shown.error} reload={shown.reload} />
      ) : text ? (
        <p className="py-sm text-muted">{t('Nothing found.')}</p>
      ) : (
        <ScrumEmptyNote />
      )}
    </>
  )
}
