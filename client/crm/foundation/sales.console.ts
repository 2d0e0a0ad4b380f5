/*
 * Describes the sales section of the console, shown to whoever can access the `crm` app and loaded
 * only on demand.
 */
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'sales',
  title: ['Sales', 'فروش', 'Satış'],
  order: 20,
  icon: RiridaHandshake,
  isShown: access => access.canAccessApp('crm'),
  isPage: true,
  load: () => import('#client/crm/foundation/AdminSalesWorkspace.tsx'),
} satisfies ConsoleSection
