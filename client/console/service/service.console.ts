import { isSlotFilled } from '#client/ui/frame/Slot.tsx'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import type { ConsoleSection } from '#client/ui/sections/ConsoleSection.ts'

export default {
  key: 'service',
  title: ['Service settings', 'تنظیمات سرویس', 'Hizmet ayarları'],
  order: 70,
  icon: RiridaSettings,
  isThere: isSlotFilled('ConsoleService'),
  load: () => import('#client/console/service/ServiceSettings.tsx'),
} satisfies ConsoleSection
