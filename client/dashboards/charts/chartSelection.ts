import { type DashboardChartSpec, isCustomChartSpec } from '#common/dashboards/figures/dashboardTaskChart.ts'

/** A chart of the library by its id, or one that somebody has built. */
export type ChosenChart = string | DashboardChartSpec

export const idOfChart = (chart: ChosenChart) => (typeof chart === 'string' ? chart : chart.id)

/** What the device has kept. */
export const readCharts = (stored: unknown): ChosenChart[] =>
  Array.isArray(stored)
    ? stored.filter((chart): chart is ChosenChart => typeof chart === 'string' || isCustomChartSpec(chart))
    : []
