import { useState } from 'react'
import { AutomationScheduleEditor } from '#client/automations/shared/schedule/AutomationScheduleEditor.tsx'
import { ScheduleOutcome } from '#client/automations/shared/schedule/ScheduleOutcome.tsx'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/sections/repeat/copy.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import {
  type AutomationSchedule,
  defaultAutomationSchedule,
  previewSchedule,
  weekdayOf,
} from '#common/automations/schedule.ts'
import { readDay } from '#common/calendar/calendarPeriods.ts'
import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { canLackDay, taskSchedule } from '#common/repeats/taskSchedule.ts'

type Dated = Pick<RecordOf<'Task'>, 'due_date' | 'start_date'>

export interface RepeatDialogProps {
  /** The first of the tasks. */
  task: Dated
  /** The one that holds now. */
  schedule?: AutomationSchedule | null
  /** Of a series that runs: the day for which its task is there. */
  occursOn?: Day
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

export default function RepeatDialog({ task, schedule: current, occursOn, onSave, onClose }: RepeatDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [schedule, setSchedule] = useState(() => current ?? proposeSchedule(task, language))
  const [now] = useState(() => new Date())
  const preview = previewSchedule(taskSchedule(schedule), now, occursOn ?? schedule.startDate)

  return (
    <FormDialog
      title={t('Repeat')}
      description={t('The next task is made by itself, as new.')}
      saveLabel={t('Save')}
      canSave={preview.canBeSaved}
      save={() => onSave(schedule)}
      otherAction={current ? { label: t('Stop repeating'), does: () => onSave(null) } : undefined}
      onClose={onClose}
    >
      <AutomationScheduleEditor isOfTask value={schedule} onChange={setSchedule} />
      <ScheduleOutcome schedule={schedule} {...preview}>
        {!task.due_date && !task.start_date && (
          <span className="block">{t('Each comes without a due date, like this task.')}</span>
        )}
        {canLackDay(schedule) && <span className="block">{t('In shorter months on the last day.')}</span>}
      </ScheduleOutcome>
    </FormDialog>
  )
}
