import type { ConsoleSection } from '#client/console/shared/ConsoleSection.ts'
import { RiridaOffice } from '#client/ui/icons/RiridaOffice.ts'

export default {
  key: 'customers',
  title: ['Customer workspaces', 'ورکاسپیس‌های مشتریان', 'Müşteri çalışma alanları'],
  order: 40,
  icon: RiridaOffice,
  load: () => import('#client/console/customers/Customers.tsx'),
} satisfies ConsoleSection
