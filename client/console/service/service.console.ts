import type { ConsoleSection } from '#client/console/shared/ConsoleSection.ts'
import { isSlotFilled } from '#client/shell/shared/Slot.tsx'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'

export default {
  key: 'service',
  title: ['Service settings', 'تنظیمات سرویس', 'Hizmet ayarları'],
  order: 70,
  icon: RiridaSettings,
  isThere: isSlotFilled('ConsoleService'),
  load: () => import('#client/console/service/ServiceSettings.tsx'),
} satisfies ConsoleSection
