import './StatusPill.css'
import type { CSSProperties } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { normalizeAccentHex, parseHexColor, relativeBrightness } from '#client/ui/theme/colors.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

interface StatusPillProps {
  status: StatusRecord
  /** Something else than its name. */
  label?: string
  className?: string
}

/** Words on the colour have to be readable: ink on light ones, white on dark ones, and bright ones are deepened first. */
function lookOf(color: string) {
  const known = normalizeAccentHex(color, '')
  const { r, g, b } = parseHexColor(known)
  if (known && 0.299 * r + 0.587 * g + 0.114 * b > 0.63 * 255) return 'status-pill--light'
  return known && relativeBrightness(known) < 0.183 ? '' : 'status-pill--bright'
}

/** The status of a task or of a group of them, in its colour. */
export function StatusPill({ status, label, className }: StatusPillProps) {
  const { language } = useLanguage()
  const color = status.color ?? ''
  return (
    <span
      className={classNames('status-pill', lookOf(color), className)}
      style={{ '--status-color': color || undefined } as CSSProperties}
    >
      <StatusProgressCircle status={status} size={12} aria-hidden />
      <bdi>{label ?? localizedStatusLabel(status, language)}</bdi>
    </span>
  )
}
