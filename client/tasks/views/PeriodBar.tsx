import './PeriodBar.css'
import type { ReactNode } from 'react'
import { useText } from '#client/tasks/views/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChevronRightGlyph } from '#client/ui/kit/glyphs.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface PeriodBarProps {
  /** Which time shows. */
  title: string
  /** What the arrows do. */
  labels: { earlier: string; later: string }
  onMove: (direction: 1 | -1) => void
  onToday: () => void
  children?: ReactNode
}

/** Leads from one time to the next, and back to today. */
export function PeriodBar({ title, labels, onMove, onToday, children }: PeriodBarProps) {
  const t = useText()
  return (
    <div className="period-bar">
      <RiridaIconButton label={labels.earlier} onClick={() => onMove(-1)}>
        <ChevronRightGlyph className="ltr:-scale-x-100" />
      </RiridaIconButton>
      <RiridaIconButton label={labels.later} onClick={() => onMove(1)}>
        <ChevronRightGlyph className="rtl:-scale-x-100" />
      </RiridaIconButton>
      <output>{title}</output>
      <Button variant="ghost" size="sm" onClick={onToday}>
        {t('Today')}
      </Button>
      {children}
    </div>
  )
}
