import type { ReactNode } from 'react'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import type { Tone } from '#client/ui/theme/tones.ts'

interface HealthSectionProps {
  icon: RiridaIcon
  title: string
  count?: number
  tone?: Tone
  children: ReactNode
}

/** One kind of information about a project. */
export const HealthSection = ({ icon: Icon, title, count, tone = 'neutral', children }: HealthSectionProps) => (
  <section aria-label={title} data-tone={tone} className="grid gap-sm">
    <h3 className="flex items-center gap-sm font-bold">
      <Icon size={16} aria-hidden />
      {title}
      {count !== undefined && (
        <span className="text-muted">
          <BadgeNumber>{count}</BadgeNumber>
        </span>
      )}
    </h3>
    {children}
  </section>
)
