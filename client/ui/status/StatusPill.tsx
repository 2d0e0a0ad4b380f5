import './StatusPill.css'
import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { parseHexColor } from '#client/ui/theme/colors.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

interface StatusPillProps {
  status: StatusRecord
  /** Something else than its name. */
  label?: string
  className?: string
}

const isLight = (color: string) => {
  const { r, g, b } = parseHexColor(color)
  return 0.299 * r + 0.587 * g + 0.114 * b > 0.63 * 255
}

/** The status of a task or of a group of them, in its colour. */
export function StatusPill({ status, label, className }: StatusPillProps) {
  const { language } = useLanguage()
  const color = status.color ?? ''
  return (
    <span
      className={classNames('status-pill', isLight(color) && 'status-pill--light', className)}
      style={{ '--status-color': color || undefined } as CSSProperties}
    >
      <StatusProgressCircle status={status} size={12} aria-hidden />
      <bdi>{label ?? localizedStatusLabel(status, language)}</bdi>
    </span>
  )
}
