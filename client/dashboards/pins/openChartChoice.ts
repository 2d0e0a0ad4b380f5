import type { ChartToChoose } from '#client/dashboards/pins/ChartChoice.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openChartChoice = createDialog<ChartToChoose>(() => import('#client/dashboards/pins/ChartChoice.tsx'))
