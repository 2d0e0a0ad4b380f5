import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'support',
  title: ['Support tickets', 'تیکت‌های پشتیبانی', 'Destek talepleri'],
  order: 10,
  icon: RiridaSupport,
  load: () => import('#client/support/staff/StaffDesk.tsx'),
} satisfies ConsoleSection
