import type { SourceChartToChoose } from '#client/dashboards/pins/SourceChartChoice.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openSourceChart = createDialog<SourceChartToChoose>(
  () => import('#client/dashboards/pins/SourceChartChoice.tsx'),
)
