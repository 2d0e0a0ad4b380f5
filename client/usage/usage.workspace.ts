import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'aiUsage',
  title: ['AI Usage', 'مصرف هوش مصنوعی', 'Yapay zekâ kullanımı'],
  group: 'workspace',
  order: 80,
  icon: RiridaGauge,
  load: () => import('#client/usage/UsageSettings.tsx'),
} satisfies WorkspaceSection
