import { useState } from 'react'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import { useText } from '#client/ui/editors/copy.ts'
import { type DateRange, planDateRangePick, type RangeField, rangeDayStyle } from '#client/ui/editors/dateRange.ts'
import { DualCalendar } from '#client/ui/editors/DualCalendar.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'

interface DateRangePickerProps extends LayerProps {
  /** Which of the two days it begins with. */
  field: RangeField
  range: DateRange
  /** Answers null if everything stays as it was. */
  onChange: (patch: Partial<DateRange>) => Promise<unknown>
}

/** Arrows and Enter pick a day at once. */
function focusDay(event: Event) {
  event.preventDefault()
  ;(event.currentTarget as HTMLElement).querySelector<HTMLElement>('table [tabindex="0"]')?.focus()
}

/** The start and the due date of a task in one calendar. */
export default function DateRangePicker({ field, children, ...props }: DateRangePickerProps) {
  const t = useText()
  const { range, onChange, ...layer } = props
  return (
    <Popover {...layer}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={t('Choose date')} onOpenAutoFocus={focusDay}>
        <RangeCalendar field={field} range={range} onChange={onChange} />
      </PopoverContent>
    </Popover>
  )
}

function RangeCalendar({ field: firstField, range, onChange }: Omit<DateRangePickerProps, keyof LayerProps>) {
  const t = useText()
  const [field, setField] = useState(firstField)
  const [isSaving, setIsSaving] = useState(false)
  async function change(patch: Partial<DateRange>, nextField: RangeField) {
    if (isSaving) return
    setIsSaving(true)
    try {
      if (await onChange(patch)) setField(nextField)
    } finally {
      setIsSaving(false)
    }
  }
  return (
    <>
      <SegmentedControl
        size="sm"
        ariaLabel={t('Choose date')}
        value={field}
        onValueChange={setField}
        options={[
          { value: 'start_date', label: t('Start date') },
          { value: 'due_date', label: t('Due date') },
        ]}
      />
      <DualCalendar
        value={range[field] ?? range.due_date ?? range.start_date}
        dayStyle={day => rangeDayStyle(day, range)}
        onSelect={day => void change(planDateRangePick(field, day, range), 'due_date')}
      >
        {range[field] && (
          <Button variant="ghost" size="sm" onClick={() => void change({ [field]: null }, field)}>
            {t('Clear')}
          </Button>
        )}
      </DualCalendar>
    </>
  )
}
