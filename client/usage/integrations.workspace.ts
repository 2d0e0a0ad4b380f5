import { RiridaPlug } from '#client/ui/icons/RiridaPlug.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'integrations',
  title: ['Integrations', 'یکپارچه‌سازی‌ها', 'Entegrasyonlar'],
  group: 'connections',
  order: 10,
  icon: RiridaPlug,
  load: () => import('#client/usage/Integrations.tsx'),
} satisfies WorkspaceSection
