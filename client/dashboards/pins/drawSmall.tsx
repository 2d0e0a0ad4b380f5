import type { DrawChart, DrawnChart, DrawnRow } from '#client/dashboards/charts/DashboardCharts.tsx'
import { SmallChart } from '#client/ui/charts/SmallChart.tsx'

/** Draws a chart in a window with room for so many rows of 36 pixels. */
export const drawSmall = (rows: number): DrawChart =>
  function draw({ form, title, rows: drawn, series, onSelect, ...chart }: DrawnChart) {
    return (
      <SmallChart
        {...chart}
        form={form === 'ring' || form === 'bars' ? form : 'columns'}
        label={title}
        rows={drawn}
        series={series.map(one => ({
          ...one,
          key: one.key as keyof DrawnRow,
          useRowColors: form === 'ring',
          onSelect: (row: DrawnRow) => onSelect(row, one.key),
        }))}
        lines={Math.floor((rows * 36) / 24)}
      />
    )
  }
