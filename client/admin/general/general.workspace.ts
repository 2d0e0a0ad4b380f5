import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'settings',
  title: ['General', 'عمومی', 'Genel'],
  group: 'general',
  order: 10,
  icon: RiridaSettings,
  load: () => import('#client/admin/general/GeneralSettings.tsx'),
} satisfies WorkspaceSection
