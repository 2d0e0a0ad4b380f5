import { downloadBlob } from '#client/core/files/downloads.ts'
import { type DrawChart, drawLarge } from '#client/dashboards/charts/DashboardCharts.tsx'
import { ChartOfPin } from '#client/dashboards/pins/ChartOfPin.tsx'
import { useText } from '#client/dashboards/pins/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { BYTE_ORDER_MARK, toCsvText } from '#common/core/toCsvText.ts'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

/** A pinned chart at its full size, with its numbers as a file. */
export default function PinnedChart({ widget }: { widget: SimpleWidgetItem }) {
  return <ChartOfPin {...widget} draw={drawWithFile} />
}

const drawWithFile: DrawChart = chart => (
  <>
    {drawLarge(chart)}
    <SaveNumbers {...chart} />
  </>
)

function SaveNumbers({ title, rows, series, percentage }: Parameters<DrawChart>[0]) {
  const t = useText()
  function save() {
    const name = percentage ? `${title} (%)` : title
    const head = [t('Charts'), ...(series.length > 1 ? series.map(each => each.name) : [name])]
    const numbers = rows.map(row => [
      row.name,
      ...series.map(({ key }) => String((row as unknown as Record<string, number | null>)[key] ?? '')),
    ])
    const file = new Blob([BYTE_ORDER_MARK + toCsvText([head, ...numbers])], { type: 'text/csv;charset=utf-8' })
    return attempt(() => downloadBlob(file, 'dashboard-chart.csv'), { failed: t('The file could not be saved') })
  }
  return (
    <Button variant="outline" className="mt-md self-start" onClick={save}>
      <RiridaDownload size={16} />
      {t('Download CSV')}
    </Button>
  )
}
