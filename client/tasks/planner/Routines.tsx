/*
 * Lists a person's recurring routines, lets them stop one, and has a small form to create another.
 * The records come from the parent through `useRoutines`; the code here keeps no copy of them and
 * writes only through `setRoutineActive` and `createPersonalRoutine`. Both writes run inside
 * `attempt`, which is given the messages for success and failure. `today` is passed down so that
 * all rows and the form work with the same day.
 */
import { type SubmitEvent, useState } from 'react'
import { useAllTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/planner/copy.ts'
import { createPersonalRoutine, setRoutineActive } from '#client/tasks/planner/data.ts'
import type { useRoutines } from '#client/tasks/planner/useRoutines.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { RiridaCalendarCheck } from '#client/ui/icons/RiridaCalendarCheck.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaRepeat } from '#client/ui/icons/RiridaRepeat.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { addDays, type Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { taskEstimateMinutes } from '#common/tasks/focus.ts'

type Routine = RecordOf<'PersonalRoutine'>

/**
 * Has a label for each cadence a routine may have, including `custom`, which the form below does
 * not offer. Without it, a row with such a routine would have no text to show.
 */
const cadences = { daily: 'Daily', weekdays: 'Weekdays', weekly: 'Weekly', custom: 'Chosen days' } as const
const offered = ['daily', 'weekdays', 'weekly'] as const
const FEW = 6

/** What somebody does again and again. */
export function Routines({ records: routines, error, reload, today }: ReturnType<typeof useRoutines> & { today: Day }) {
  const t = useText()
  // Goes one way: nothing sets it back to false. An `undefined` end makes `slice` return the whole
  // list, and the button shows only from the seventh routine on.
  const [showsAll, setShowsAll] = useState(false)
  return (
    <section aria-label={t('Recurring routines')}>
      <h3>{t('Recurring routines')}</h3>
      <p>{t('Each becomes a task of your personal list on its days.')}</p>
      <NewRoutine today={today} />
      {error && <Notice onRetry={reload}>{t('Routines could not be loaded.')}</Notice>}
      <ul>
        {routines.slice(0, showsAll ? undefined : FEW).map(routine => (
          <RoutineRow key={routine.id} routine={routine} today={today} />
        ))}
      </ul>
      {routines.length > FEW && !showsAll && (
        <Button variant="link" onClick={() => setShowsAll(true)}>
          {t('Show more')}
        </Button>
      )}
    </section>
  )
}

function RoutineRow({ routine, today }: { routine: Routine; today: Day }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { id, title, cadence, weekday, estimate_minutes, priority } = routine
  // Only a task made today counts. A routine that last ran yesterday shows the repeat icon again.
  const isMade = routine.last_generated_on === today
  // Weekday 0 is Sunday, so the test is for a number and not for a truthy value. From a Wednesday
  // (3) to Monday (1) it is (1 - 3 + 7) % 7 = 5 days on; the same weekday gives 0, which is today.
  // Only the name of that day is shown. For other cadences `day` is false and no date is
  // formatted.
  const day = cadence === 'weekly' && typeof weekday === 'number' && nextWeekday(today, weekday)
  // The estimate function reads a task's field name, so the routine's own estimate is passed under
  // that name, with the priority beside it.
  const minutes = taskEstimateMinutes({ time_estimate_minutes: estimate_minutes, priority }, useAllTaskPriorities())
  const facts = [t(cadences[cadence]), day && formatDate(day, { weekday: 'long' }), sayShortly(minutes, language)]

  const resume = () => void attempt(() => setRoutineActive(id, true), { failed: t('The routine is still stopped') })
  const done = {
    title: t('Routine stopped'),
    description: title,
    action: <ToastAction onClick={resume}>{t('Undo')}</ToastAction>,
  }
  // Stopping asks for no confirmation, because its toast offers Undo. That calls `resume`, which
  // sets the same routine active again and has its own message in case this fails.
  const stop = () => void attempt(() => setRoutineActive(id, false), { done, failed: t('Could not stop the routine') })

  return (
    <li className="planner-row">
      <span
        {...(isMade && { role: 'img', 'aria-label': t('Has its task for today') })}
        data-tooltip={isMade ? t('Has its task for today') : undefined}
      >
        {isMade ? <RiridaCalendarCheck size={16} /> : <RiridaRepeat size={16} />}
      </span>
      <bdi>{title}</bdi>
      <small>{joinFacts(facts)}</small>
      <RiridaIconButton label={t('Stop {0}', title)} onClick={stop}>
        <RiridaClose size={14} />
      </RiridaIconButton>
    </li>
  )
}

/** A day that falls on a weekday, to take its name from. */
const nextWeekday = (today: Day, weekday: number) => addDays(today, (weekday - new Date(today).getUTCDay() + 7) % 7)

function NewRoutine({ today }: { today: Day }) {
  const t = useText()
  const [title, setTitle] = useState('')
  const [cadence, setCadence] = useState<Routine['cadence']>('daily')
  const [isBusy, setIsBusy] = useState(false)

  async function create(event: SubmitEvent) {
    event.preventDefault()
    const text = title.trim()
    // Blank titles are ignored, and so is a second submit while the first is still running, which
    // would otherwise create the routine twice.
    if (!text || isBusy) return
    setIsBusy(true)
    // Sends the trimmed text and the cadence as they were at the submit. The form asks for no
    // weekday; `today` is all that goes along with a weekly routine.
    const work = () => createPersonalRoutine(text, cadence, today)
    // Clears the field only if it still holds what was sent. If someone sends "Read" and types on
    // to "Read mail" during the wait, the longer text stays. After a failure the title also stays,
    // ready for another try.
    if (await attempt(work, { done: t('Recurring routine created'), failed: t('Could not create routine') }))
      setTitle(now => (now.trim() === text ? '' : now))
    setIsBusy(false)
  }

  return (
    <form className="planner-new" onSubmit={event => void create(event)}>
      <Input
        dir="auto"
        autoComplete="off"
        maxLength={500}
        aria-label={t('New routine')}
        placeholder={t('e.g. Daily planning review')}
        value={title}
        onChange={event => setTitle(event.target.value)}
      />
      <Select value={cadence} onValueChange={value => setCadence(value as Routine['cadence'])}>
        <SelectTrigger aria-label={t('How often')}>
          <SelectValue />
        </SelectTrigger>
        <SelectContent>
          {offered.map(each => (
            <SelectItem key={each} value={each}>
              {t(cadences[each])}
            </SelectItem>
          ))}
        </SelectContent>
      </Select>
      <Button variant="secondary" aria-label={t('Add routine')} busy={isBusy} disabled={!title.trim()}>
        <RiridaPlus size={16} />
      </Button>
    </form>
  )
}
