import type { ReactNode } from 'react'
import { useText } from '#client/dashboards/work/copy.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface ChartCardProps {
  title: string
  about: string
  /** Missing for the one that always stands there. */
  onRemove?: () => void
  children: ReactNode
}

/** A chart under its title. */
export function ChartCard({ title, about, onRemove, children }: ChartCardProps) {
  const t = useText()
  return (
    <section aria-label={title} className="dash-chart">
      <header>
        <div>
          <h2>
            <bdi>{title}</bdi>
            {!onRemove && <Badge variant="outline">{t('Default')}</Badge>}
          </h2>
          <p>{about}</p>
        </div>
        {onRemove && (
          <RiridaIconButton label={t('Remove {0}', title)} onClick={onRemove}>
            <RiridaClose size={16} />
          </RiridaIconButton>
        )}
      </header>
      {children}
    </section>
  )
}
