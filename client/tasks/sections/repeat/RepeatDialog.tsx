import { useState } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AutomationScheduleEditor } from '#client/tasks/sections/repeat/AutomationScheduleEditor.tsx'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { describeAutomationSchedule } from '#common/automations/describeAutomationSchedule.ts'
import {
  type AutomationSchedule,
  defaultAutomationSchedule,
  followingRun,
  weekdayOf,
} from '#common/automations/schedule.ts'
import { readDay } from '#common/calendar/calendarPeriods.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

type Dated = Pick<RecordOf<'Task'>, 'due_date' | 'start_date'>

export interface RepeatDialogProps {
  /** The first of the tasks. */
  task: Dated
  /** The one that holds now. */
  schedule?: AutomationSchedule | null
  /** Keeps another one, or with null that it does not repeat. */
  onSave: (schedule: AutomationSchedule | null) => unknown
  onClose: () => void
}

/** The task that is there is the first one, so the schedule begins on its day. */
function proposeSchedule({ due_date, start_date }: Dated, language: Language): AutomationSchedule {
  const usual = defaultAutomationSchedule()
  const calendar = language === 'fa' ? 'persian' : usual.calendar
  const startDate = (due_date ?? start_date)?.slice(0, 10) ?? usual.startDate
  const [, month, day] = readDay(startDate, calendar)
  const days = { weekdays: [weekdayOf(startDate)], monthDays: [day], months: [month] }
  return { ...usual, frequency: 'WEEKLY', calendar, startDate, ...days }
}

export default function RepeatDialog({ task, schedule: current, onSave, onClose }: RepeatDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const [schedule, setSchedule] = useState(() => current ?? proposeSchedule(task, language))
  const isWhole = !!schedule.interval && !!schedule.time && !!schedule.monthDays.length && !!schedule.months.length
  const [now] = useState(() => new Date())
  const next = isWhole && followingRun(schedule, schedule.startDate, now)
  /** Its last day comes too early, or there is no such day, as the 31st of February. */
  const isEmpty = isWhole && !next && schedule.frequency !== 'AFTER_COMPLETION'

  return (
    <FormDialog
      title={t('Repeat')}
      description={t('The next task is made by itself, as new.')}
      saveLabel={t('Save')}
      canSave={isWhole && !isEmpty}
      save={() => onSave(schedule)}
      otherAction={current ? { label: t('Stop repeating'), does: () => onSave(null) } : undefined}
      onClose={onClose}
    >
      <AutomationScheduleEditor value={schedule} onChange={setSchedule} />
      <output className="text-muted">
        {describeAutomationSchedule(schedule, language)}
        {next && <span className="block">{t('Next one: {0}', formatDate(next.day))}</span>}
        {isEmpty && <span className="block text-danger">{t('No day fits, so nothing would be repeated.')}</span>}
      </output>
    </FormDialog>
  )
}
