/*
 * Shows a label with a count and, where there is a limit, how much of it is used. One percentage
 * feeds the badge, the bar and the tone of both, so they cannot disagree. Without a value the
 * figures, badge and bar are left out, while the label, tool, children and note remain.
 */
import './UsageCard.css'
import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Progress } from '#client/ui/kit/Progress.tsx'
import { RiridaCard } from '#client/ui/kit/RiridaCard.tsx'
import { useText } from '#client/usage/copy.ts'
import { usagePercent, usageTone } from '#client/usage/usageLevel.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

interface UsageCardProps {
  label: string
  /** Missing while it is being counted. */
  value?: number
  /** Undefined for what has none. Null: it could have one. */
  limit?: number | null
  note?: string
  /** A button beside the label. */
  tool?: ReactNode
  isBusy?: boolean
  children?: ReactNode
}

/** How much there is of something, and how much there may be. */
export function UsageCard({ label, value, limit, note, tool, isBusy, children }: UsageCardProps) {
  const t = useText()
  const { language } = useLanguage()
  // A missing value counts as 0 here, but that result is not drawn, since the badge and the bar
  // both wait for a value.
  const percent = usagePercent(value ?? 0, limit)
  const tone = `rd-tone-${usageTone(percent)}`
  // The percent style multiplies by 100, so the percentage is divided first: 45 becomes 0.45 and
  // is written as 45%.
  const share = formatNumber(percent / 100, language, { style: 'percent' })
  return (
    <RiridaCard interactive={false} className="usage-card" aria-busy={isBusy}>
      <header>
        <h3>{label}</h3>
        {value !== undefined && limit != null && <Badge className={tone}>{share}</Badge>}
        {tool}
      </header>
      {value !== undefined && (
        <p dir="ltr" className="usage-figures">
          <strong>{value.toLocaleString(language)}</strong>
          {limit !== undefined && <span>/ {limit === null ? t('No limit set') : limit.toLocaleString(language)}</span>}
        </p>
      )}
      {value !== undefined && limit != null && <Progress aria-label={label} value={percent} className={tone} />}
      {children}
      {note && <p className="mt-auto type-caption text-muted">{note}</p>}
    </RiridaCard>
  )
}
