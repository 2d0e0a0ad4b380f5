import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'

export default {
  key: 'forecast-planning',
  icon: RiridaGauge,
  load: () => import('#client/crm/forecasts/CrmForecastPlanning.tsx'),
} satisfies CrmSection
