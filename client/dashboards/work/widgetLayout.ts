import { isRecord } from '#common/core/isRecord.ts'

/** How many rows and columns a widget takes: 2 x 2, 2 x 4, 4 x 4 and 4 x 6. */
export const WIDGET_SIZES = ['small', 'wide', 'square', 'large'] as const
export type DashboardWidgetSize = (typeof WIDGET_SIZES)[number]

/** A widget that somebody has put on their dashboard. The same one may stand there several times. */
export interface DashboardWidgetInstance {
  instanceId: string
  type: string
  size: DashboardWidgetSize
}

export const WIDGET_LAYOUT = 'ririda-dashboard-widget-layout-v1'

export const defaultLayout = (): DashboardWidgetInstance[] => [
  { instanceId: 'dashboard-overview-default', type: 'overview-signals', size: 'wide' },
  { instanceId: 'dashboard-priority-default', type: 'priority-now', size: 'large' },
  { instanceId: 'dashboard-pulse-default', type: 'completion-pulse', size: 'wide' },
  { instanceId: 'dashboard-rhythm-default', type: 'calendar-rhythm', size: 'square' },
  { instanceId: 'dashboard-status-default', type: 'status-health', size: 'wide' },
  { instanceId: 'dashboard-due-default', type: 'due-pressure', size: 'small' },
  { instanceId: 'dashboard-people-default', type: 'people-load', size: 'wide' },
  { instanceId: 'dashboard-levels-default', type: 'priority-map', size: 'small' },
]

const isSize = (size: unknown): size is DashboardWidgetSize => (WIDGET_SIZES as readonly unknown[]).includes(size)
const textOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** What the device has kept. A dashboard that somebody has cleared stays clear. */
export function readLayout(stored: unknown): DashboardWidgetInstance[] {
  if (!Array.isArray(stored)) return defaultLayout()
  const taken = new Set<string>()
  const layout = stored.flatMap((entry: unknown, at) => {
    const { type, instanceId, size } = isRecord(entry) ? entry : {}
    if (!textOf(type)) return []
    let id = textOf(instanceId) || `${textOf(type)}-${at}`
    while (taken.has(id)) id += `-${at}`
    taken.add(id)
    return { instanceId: id, type: textOf(type), size: isSize(size) ? size : 'wide' }
  })
  return layout.length || !stored.length ? layout : defaultLayout()
}

export const newWidget = (type: string, size: DashboardWidgetSize): DashboardWidgetInstance => ({
  instanceId: `${type}-${crypto.randomUUID()}`,
  type,
  size,
})
