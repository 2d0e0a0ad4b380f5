import { useText } from '#client/ui/calendar/copy.ts'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface PeriodStepsProps {
  title: string
  onStep: (step: -1 | 1) => void
  /** Missing while today is in sight. */
  onToday?: () => void
  labels: { previous: string; next: string }
}

/** Which week or month shows, and the way to others. */
export function PeriodSteps({ title, onStep, onToday, labels }: PeriodStepsProps) {
  const t = useText()
  return (
    <div className="flex items-center gap-xs">
      <h2 className="me-sm type-h3">{title}</h2>
      <RiridaIconButton label={labels.previous} onClick={() => onStep(-1)}>
        <RiridaChevronLeft size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
      <RiridaIconButton label={labels.next} onClick={() => onStep(1)}>
        <RiridaChevronRight size={16} className="rtl:-scale-x-100" />
      </RiridaIconButton>
      {onToday && <Chip onClick={onToday}>{t('Today')}</Chip>}
    </div>
  )
}
