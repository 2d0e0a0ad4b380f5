import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { WidgetSource } from '#common/dashboards/saved/widgetQuery.ts'

export const openAddWidget = createDialog<{ dashboardId: string; source?: WidgetSource; currency?: string }>(
  () => import('#client/dashboards/saved/AddWidgetDialog.tsx'),
)
