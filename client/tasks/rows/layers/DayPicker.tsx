/*
 * Shows its children as the trigger of a popover that holds a calendar, with a button to clear the
 * day when there is one. Choosing and clearing both run through one function, which keeps no day
 * itself: the caller passes it in.
 */
import { useText } from '#client/tasks/copy.ts'
import type { LayerProps } from '#client/tasks/rows/layers/ChoiceMenu.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Calendar } from '#client/ui/kit/Calendar.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'

interface DayPickerProps extends LayerProps {
  label: string
  value: string | null
  onChange: (day: string | null) => void
}

/** A day, or none. */
export default function DayPicker({ label, value, onChange, children, ...layer }: DayPickerProps) {
  const t = useText()
  function choose(day: string | null) {
    // Closing comes first, whatever was picked. Picking the day that is set already closes too,
    // but reports no change.
    layer.onOpenChange(false)
    if (day !== value) onChange(day)
  }
  return (
    <Popover {...layer}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={label}>
        <Calendar value={value} onSelect={choose} />
        {value && (
          <Button variant="ghost" size="sm" onClick={() => choose(null)}>
            {t('Clear')}
          </Button>
        )}
      </PopoverContent>
    </Popover>
  )
}
