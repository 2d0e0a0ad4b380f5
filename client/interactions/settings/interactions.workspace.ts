import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'interactions',
  title: ['Workspace Interactions', 'تعامل ورکاسپیس‌ها', 'Çalışma alanı etkileşimleri'],
  group: 'connections',
  order: 50,
  icon: RiridaHandshake,
  load: () => import('#client/interactions/settings/SettingsInteractions.tsx'),
} satisfies WorkspaceSection
