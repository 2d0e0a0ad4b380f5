import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaFolderClock } from '#client/ui/icons/RiridaFolderClock.ts'

export default {
  key: 'forecasts',
  icon: RiridaFolderClock,
  load: () => import('#client/crm/forecasts/CrmForecastHistory.tsx'),
} satisfies CrmSection
