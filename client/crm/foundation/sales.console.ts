import type { ConsoleSection } from '#client/console/shared/ConsoleSection.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'

export default {
  key: 'sales',
  title: ['Sales', 'فروش', 'Satış'],
  order: 20,
  icon: RiridaHandshake,
  isShown: access => access.canAccessApp('crm'),
  isPage: true,
  load: () => import('#client/crm/foundation/AdminSalesWorkspace.tsx'),
} satisfies ConsoleSection
