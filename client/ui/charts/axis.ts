/** How the words beside the axes look. */
export const CHART_AXIS_TICK = { fill: 'var(--chart-axis)', fontSize: 'var(--rd-chart-axis-font, 11px)' }
