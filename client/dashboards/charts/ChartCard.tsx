import type { ReactNode } from 'react'
import type { ChosenChart } from '#client/dashboards/charts/chartSelection.ts'
import { PinToDashboard } from '#client/dashboards/shared/PinToDashboard.tsx'
import { useText } from '#client/dashboards/work/copy.ts'
import { useFigures } from '#client/dashboards/work/FiguresContext.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface ChartCardProps {
  title: string
  about: string
  chart: ChosenChart
  /** Missing for the one that always stands there. */
  onRemove?: () => void
  children: ReactNode
}

/** A chart under its title. */
export function ChartCard({ title, about, chart, onRemove, children }: ChartCardProps) {
  const t = useText()
  const { project } = useFigures()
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
        <PinToDashboard iconOnly source={{ chart, project }} title={title} />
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
