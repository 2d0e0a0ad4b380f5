import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openAddWidget = createDialog<{ dashboardId: string }>(
  () => import('#client/dashboards/saved/AddWidgetDialog.tsx'),
)
