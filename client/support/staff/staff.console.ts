import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'staff',
  title: ['Staff & access', 'کارکنان و دسترسی', 'Personel ve erişim'],
  order: 80,
  icon: RiridaPeople,
  load: () => import('#client/support/staff/StaffAccessSettings.tsx'),
} satisfies ConsoleSection
