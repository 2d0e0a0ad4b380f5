import { useState } from 'react'
import type { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/tasks/detail/copy.ts'
import { useTaskDetail } from '#client/tasks/detail/taskDetail.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Calendar } from '#client/ui/kit/Calendar.tsx'
import type { CalendarSystem } from '#client/ui/kit/monthGrid.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'

interface TaskDayProps {
  label: string
  field: 'start_date' | 'due_date'
  format: ReturnType<typeof useDates>['formatDate']
}

/** A day of the task, picked in either calendar. */
export function TaskDay({ label, field, format }: TaskDayProps) {
  const t = useText()
  const { task, capabilities, saveTaskPatch } = useTaskDetail()
  const { language } = useLanguage()
  const [isOpen, setIsOpen] = useState(false)
  const [system, setSystem] = useState<CalendarSystem>(language === 'fa' ? 'jalali' : 'gregorian')
  const day = task[field]?.slice(0, 10) ?? null
  if (!capabilities.canEdit) return format(day)

  function choose(next: string | null) {
    setIsOpen(false)
    if (next !== day) void saveTaskPatch({ [field]: next })
  }
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <button type="button" aria-label={[label, format(day)].join(' ').trim()} className="task-property-value">
          {format(day)}
        </button>
      </PopoverTrigger>
      <PopoverContent aria-label={label}>
        <Calendar key={system} system={system} value={day} onSelect={choose} />
        <div className="flex items-center justify-between gap-sm">
          <SegmentedControl
            size="sm"
            ariaLabel={t('Calendar type')}
            value={system}
            onValueChange={setSystem}
            options={[
              { value: 'gregorian', label: t('Gregorian') },
              { value: 'jalali', label: t('Jalali') },
            ]}
          />
          {day && (
            <Button variant="ghost" size="sm" onClick={() => choose(null)}>
              {t('Clear')}
            </Button>
          )}
        </div>
      </PopoverContent>
    </Popover>
  )
}
