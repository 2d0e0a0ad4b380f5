import { RiridaOffice } from '#client/ui/icons/RiridaOffice.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'customers',
  title: ['Customer workspaces', 'ورکاسپیس‌های مشتریان', 'Müşteri çalışma alanları'],
  order: 40,
  icon: RiridaOffice,
  load: () => import('#client/console/customers/Customers.tsx'),
} satisfies ConsoleSection
