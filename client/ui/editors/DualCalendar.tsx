import { type ComponentProps, type ReactNode, use, useState } from 'react'
import { CalendarContext } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/ui/editors/copy.ts'
import { Calendar } from '#client/ui/kit/Calendar.tsx'
import type { CalendarSystem } from '#client/ui/kit/monthGrid.ts'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { resolveCalendarSystem } from '#common/calendar/workSchedule.ts'

interface DualCalendarProps extends Pick<ComponentProps<typeof Calendar>, 'value' | 'onSelect' | 'dayStyle'> {
  /** Stands beside the choice of the calendar. */
  children?: ReactNode
}

/** Picks a day in the Gregorian or in the Persian calendar. */
export function DualCalendar({ children, ...props }: DualCalendarProps) {
  const t = useText()
  const { language } = useLanguage()
  const [system, setSystem] = useState<CalendarSystem>(resolveCalendarSystem(use(CalendarContext), language === 'fa'))
  return (
    <>
      <Calendar key={system} system={system} {...props} />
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
        {children}
      </div>
    </>
  )
}
