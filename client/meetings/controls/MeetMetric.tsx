import './controls.css'
import type { ComponentProps } from 'react'
import { AppStat } from '#client/ui/kit/AppStat.tsx'

interface MeetMetricProps extends ComponentProps<typeof AppStat> {
  onClick: () => void
}

/** A number that opens what it counts. */
export const MeetMetric = ({ onClick, ...stat }: MeetMetricProps) => (
  <button type="button" aria-haspopup="dialog" className="meet-metric" onClick={onClick}>
    <AppStat {...stat} />
  </button>
)
