/*
 * Sums up a person's day in a header that is always visible and opens into suggestions and
 * routines. The plan and the routines are read here and not in the parts, because the header needs
 * the plan even when folded. One `today` feeds the load, the plan and both parts, so they agree on
 * the day.
 */
import { useId, useState } from 'react'
import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useToday } from '#client/core/text/clock.ts'
import '#client/tasks/planner/planner.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FocusModeDialog } from '#client/focus/shared/FocusModeDialog.tsx'
import { useText } from '#client/tasks/planner/copy.ts'
import { Routines } from '#client/tasks/planner/Routines.tsx'
import { SmartPriorities } from '#client/tasks/planner/SmartPriorities.tsx'
import { useDailyPlan } from '#client/tasks/planner/useDailyPlan.ts'
import { useRoutines } from '#client/tasks/planner/useRoutines.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import { estimateDayLoad } from '#common/tasks/focus.ts'

/**
 * Has a sentence for each level that `estimateDayLoad` returns. The texts are keys of the copy
 * table, so changing one here means changing it there.
 */
const loads = {
  healthy: 'Capacity looks healthy',
  busy: 'You have a busy day',
  warning: 'You are over daily capacity',
  critical: 'Critical workload—reschedule lower-priority work',
} as const

/** How full somebody's day is, what they want to do in it, and what comes back by itself. `tasks` are theirs. */
export function TodayPlanner({ tasks }: { tasks: readonly RecordOf<'Task'>[] }) {
  const t = useText()
  const { language } = useLanguage()
  const id = useId()
  const today = useToday()
  const plan = useDailyPlan(today)
  const routines = useRoutines()
  const [isOpen, setIsOpen] = useState(false)
  // The load is estimated from all the tasks given, not only from those chosen for today.
  const { level, utilization, plannedMinutes } = estimateDayLoad(tasks, useAllTaskPriorities(), { today })
  // Counts only chosen tasks that are among `tasks`; an id in the plan without its task here adds
  // nothing.
  const planned = tasks.filter(task => plan.taskIds.includes(task.id))
  // Of a day that is more than twice full, nobody wants to know the percentage.
  const isFarOver = utilization > 200
  // With a utilization of 260 and 1250 minutes, the time is rounded to 21 hours (1260 minutes) and
  // the load reads as 3 days. At exactly 200 the percentage still shows. The parts are mounted
  // only while open, so folding the planner drops what was typed into the routine form.
  return (
    <section aria-labelledby={`${id}title`} data-mytasks-planner data-workload={level} className="planner">
      <header className="planner-head">
        <h2>
          <button type="button" aria-expanded={isOpen} aria-controls={id} onClick={() => setIsOpen(!isOpen)}>
            <RiridaChevronDown size={14} className="planner-fold" />
            <span id={`${id}title`}>{t('Today planner')}</span>
            <small>
              {t('{0} planned', planned.length)} ·{' '}
              {sayShortly(isFarOver ? Math.round(plannedMinutes / 60) * 60 : plannedMinutes, language)}
            </small>
          </button>
        </h2>
        <p className="planner-load">
          <span>{t(loads[level])}</span> ·{' '}
          <b>{isFarOver ? t('{0} days', Math.round(utilization / 100)) : t('{0}%', utilization)}</b>
        </p>
        <FocusModeDialog />
      </header>
      {isOpen && (
        <div id={id} className="planner-parts">
          <SmartPriorities tasks={tasks} plan={plan} today={today} />
          <Routines {...routines} today={today} />
        </div>
      )}
    </section>
  )
}
