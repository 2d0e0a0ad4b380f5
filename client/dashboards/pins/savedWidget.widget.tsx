import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { figureText } from '#client/dashboards/saved/figureText.ts'
import { useWidgetGroups } from '#client/dashboards/saved/useWidgetGroups.ts'
import { useWidgetLink } from '#client/dashboards/saved/useWidgetLink.ts'
import { useWidgetResult } from '#client/dashboards/saved/useWidgetResult.ts'
import { WidgetTotal } from '#client/dashboards/saved/WidgetTotal.tsx'
import { SmallChart } from '#client/ui/charts/SmallChart.tsx'
import { WaitingWidget, WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import type { RecordOf } from '#common/core/records.ts'

/** A figure that is the same for the whole workspace, pinned to somebody's own page. */
export default function PinnedWidget({ widget, rows }: WidgetProps) {
  const t = useText()
  const found = useRecord('DashboardWidget', widget.savedWidget?.widgetId)
  return (
    <WidgetContent from={found} isFilled={!!found.record} empty={t('This figure was deleted.')}>
      {found.record && <Result widget={found.record} title={widget.title} rows={rows} />}
    </WidgetContent>
  )
}

interface ResultProps {
  widget: RecordOf<'DashboardWidget'>
  title?: string
  rows: number
}

function Result({ widget: { id, type, query_json, ...widget }, title = widget.title, rows }: ResultProps) {
  const t = useText()
  const { language } = useLanguage()
  const { counted, error, reload } = useWidgetResult(id, query_json)
  const groups = useWidgetGroups(query_json, counted)
  const { open } = useWidgetLink(query_json, title, groups)
  if (!counted)
    return (
      <WidgetContent from={{ isLoading: !error, error, reload }} isFilled={false} empty="">
        <WaitingWidget />
      </WidgetContent>
    )
  if (type === 'METRIC')
    return (
      <WidgetTotal
        title={title}
        value={counted.value}
        say={value => figureText(value, language, counted.currency)}
        onOpen={() => open()}
      />
    )
  if (!groups.length) return <p className="widget-note">{t('No groups')}</p>
  return (
    <SmallChart
      form={type === 'PIE_CHART' ? 'ring' : 'bars'}
      label={title}
      rows={groups}
      series={[
        {
          key: 'value',
          name: t('Count'),
          color: 'var(--chart-plain)',
          useRowColors: true,
          onSelect: group => open(group.id),
        },
      ]}
      lines={Math.floor((rows * 36) / 24)}
      onTotal={() => open()}
    />
  )
}
