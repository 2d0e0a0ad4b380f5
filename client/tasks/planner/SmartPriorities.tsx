/*
 * Ranks the person's tasks, shows the first few as suggestions and adds below them the tasks
 * already chosen for today that did not make the ranking. Each row is a button that puts the task
 * into the plan or takes it out through `plan.toggle`. The plan belongs to the parent, so its
 * count and these rows change together.
 */
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/planner/copy.ts'
import type { useDailyPlan } from '#client/tasks/planner/useDailyPlan.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import { formatNumber } from '#common/core/text/numbers.ts'
import { rankFocusTasks, taskEstimateMinutes } from '#common/tasks/focus.ts'
import { allPriorities, describeTaskPriority, prioritiesForTask } from '#common/tasks/priorities.ts'
import { isTaskComplete } from '#common/tasks/taskStatusState.ts'

interface SmartPrioritiesProps {
  tasks: readonly RecordOf<'Task'>[]
  plan: ReturnType<typeof useDailyPlan>
  today: Day
}

/** The most pressing tasks, from which people choose for today, and below them what else they have chosen. */
export function SmartPriorities({ tasks, plan, today }: SmartPrioritiesProps) {
  const t = useText()
  const { language } = useLanguage()
  const catalog = useTaskPriorityCatalog()
  const suggested = rankFocusTasks(tasks, allPriorities(catalog), { limit: 6, today })
  // Without these, a planned task that falls out of the first six could no longer be removed here.
  // `includes(task)` compares objects, not ids, so it relies on the ranking returning the very
  // objects it was given.
  const others = tasks.filter(task => plan.taskIds.includes(task.id) && !suggested.includes(task))
  return (
    <section aria-label={t('Smart priorities')}>
      <h3>{t('Smart priorities')}</h3>
      <p>
        {suggested.length
          ? t('Choose today’s work from the ranked suggestions below.')
          : t('No open task waits for you.')}
      </p>
      {plan.error && <Notice onRetry={plan.reload}>{t('Today’s plan could not be loaded.')}</Notice>}
      <ul>
        {[...suggested, ...others].map((task, at) => {
          const isPlanned = plan.taskIds.includes(task.id)
          // A task without a priority gives a falsy value here, and the row then leaves out the
          // dot and the label.
          const priority =
            task.priority && describeTaskPriority(task.priority, language, prioritiesForTask(catalog, task))
          // Only suggestions carry a rank: with six of them and two others, the rows at 6 and 7
          // get `false`, which React renders as nothing. The buttons stay disabled while the plan
          // loads, since until then it is unknown whether a click should add or remove.
          return (
            <li key={task.id}>
              <button
                type="button"
                data-selected={isPlanned}
                data-complete={isTaskComplete(task)}
                disabled={plan.isLoading}
                className="planner-row"
                onClick={() => plan.toggle(task.id)}
              >
                <span>{at < suggested.length && formatNumber(at + 1, language)}</span>
                <bdi>{task.title}</bdi>
                <small>
                  {sayShortly(taskEstimateMinutes(task, allPriorities(catalog)), language)}
                  {priority && <> · {priority.label}</>}
                </small>
                <b>{isPlanned ? t('Remove') : t('Plan today')}</b>
              </button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
