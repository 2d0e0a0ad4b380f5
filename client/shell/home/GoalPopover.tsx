/*
 * Shows a goal's progress as a slider in a popover whose open state belongs to the parent. Moving
 * the slider changes local state alone; the request goes out when the popover reports that it
 * closes, so a long drag causes one change and not one for each step. Deleting goes out at once
 * and does not pass through that path.
 */
import { type CSSProperties, type ReactElement, useState } from 'react'
import { useText } from '#client/shell/home/copy.ts'
import { changeGoal, deleteGoal } from '#client/shell/home/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Popover, PopoverClose, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface GoalPopoverProps {
  goal: RecordOf<'PersonalGoal'>
  open: boolean
  onOpenChange: (open: boolean) => void
  /** The button that opens it. */
  children: ReactElement
}

/** How far a goal is. It is kept when the person has found the place. */
export default function GoalPopover({ goal, open, onOpenChange, children }: GoalPopoverProps) {
  const t = useText()
  const { id, progress } = goal
  // Undefined means that nothing has been moved. Zero is a real position, which is why the
  // fallback below uses ?? and not ||.
  const [moved, setMoved] = useState<number>()
  const shown = moved ?? progress

  async function keep() {
    if (moved === undefined || moved === progress) return
    // The status follows from the progress: 100 makes the goal done, 95 makes it active, so
    // pulling a finished goal back opens it again.
    const patch = { progress: moved, status: moved === 100 ? ('done' as const) : ('active' as const) }
    await attempt(() => changeGoal(id, patch), { failed: t('Could not change the goal') })
    // Comes after the wait. Cleared any earlier, the slider would fall back to the old progress
    // while the change is still on its way.
    setMoved(undefined)
  }
  // The parent hears of it first, so the popover can close without waiting for the request.
  function follow(isOpen: boolean) {
    onOpenChange(isOpen)
    if (!isOpen) void keep()
  }
  return (
    <Popover open={open} onOpenChange={follow}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent className="grid gap-md p-lg">
        <FormField label={t('Progress')}>
          <input
            type="range"
            min={0}
            max={100}
            step={5}
            value={shown}
            aria-valuetext={t('{0}%', shown)}
            onChange={event => setMoved(event.target.valueAsNumber)}
            className="home-range"
            style={{ '--value': `${shown}%` } as CSSProperties}
          />
        </FormField>
        <div className="flex justify-between gap-sm">
          <Button
            variant="ghost"
            size="sm"
            onClick={() => void attempt(() => deleteGoal(id), { failed: t('Could not delete the goal') })}
          >
            {t('Delete')}
          </Button>
          <PopoverClose asChild>
            <Button size="sm">{t('Done')}</Button>
          </PopoverClose>
        </div>
      </PopoverContent>
    </Popover>
  )
}
