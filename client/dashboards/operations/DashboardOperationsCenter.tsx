import '#client/dashboards/operations/operations.css'
import { entities } from '#client/core/data/entities.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/operations/copy.ts'
import { DataSources } from '#client/dashboards/operations/DataSources.tsx'
import { SavedFilters } from '#client/dashboards/operations/SavedFilters.tsx'
import { ScheduledDeliveries } from '#client/dashboards/operations/ScheduledDeliveries.tsx'
import { useFigureRows } from '#client/dashboards/work/useFigureRows.ts'
import { useMeetingFigures } from '#client/dashboards/work/useMeetingFigures.ts'
import { useWorkFigures } from '#client/dashboards/work/useWorkFigures.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { executiveFigures } from '#common/dashboards/deliveries/executiveFigures.ts'
import { EXECUTIVE_METRICS } from '#common/dashboards/deliveries/records.ts'

/** What a team keeps around its dashboards: where figures come from, which tasks people look at, and whom they are mailed to. */
export default function DashboardOperationsCenter() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { counted } = useWorkFigures('')
  const { counted: meetings } = useMeetingFigures()
  const figures = useFigureRows(counted, '')
  const views = useRecords('DashboardExecutiveView', { sort: '-updated_date', limit: 1 })
  const [view] = views.records
  const now = counted && meetings && executiveFigures(counted.figures, meetings)

  const save = () =>
    attempt(
      async () => {
        const snapshot_json = now!
        if (view) await entities.DashboardExecutiveView.update(view.id, { snapshot_json })
        else await entities.DashboardExecutiveView.create({ snapshot_json })
      },
      { done: t('Executive dashboard preset saved.'), failed: t('It could not be saved.') },
    )

  const names = {
    open: t('Open'),
    overdue: t('Overdue'),
    dueToday: t('Due today'),
    meetings: t('Meetings'),
    completed: t('Completed'),
  }
  function describe(metric: (typeof EXECUTIVE_METRICS)[number]) {
    const change = now![metric] - view!.snapshot_json[metric]
    const total = formatNumber(now![metric], language)
    return change ? `${total} (${formatNumber(change, language, { signDisplay: 'always' })})` : total
  }
  return (
    <section aria-label={t('Dashboard operations')} className="dash-operations">
      <SectionHeader
        title={t('Dashboard operations')}
        description={t(
          'Connect sources, save reusable views, drill into work, and deliver executive reports automatically.',
        )}
        action={
          // Nobody knows before it was read whether there is one to replace.
          <Button variant="outline" disabled={!now || views.isLoading || !!views.error} onClick={save}>
            {t('Save executive view')}
          </Button>
        }
      />
      {view && now && (
        <dl className="dash-changes">
          <dt>{t('Since {0}', formatDate(view.updated_date))}</dt>
          {EXECUTIVE_METRICS.map(metric => (
            <dd key={metric}>
              {names[metric]} <bdi>{describe(metric)}</bdi>
            </dd>
          ))}
        </dl>
      )}
      <div className="dash-operation-cards">
        <DataSources />
        <SavedFilters figures={figures} />
        <ScheduledDeliveries />
      </div>
    </section>
  )
}
