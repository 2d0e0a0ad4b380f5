import type { WorkspaceSection } from '#client/admin/shared/WorkspaceSection.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'

export default {
  key: 'aiUsage',
  title: ['AI Usage', 'مصرف هوش مصنوعی', 'Yapay zekâ kullanımı'],
  group: 'workspace',
  order: 80,
  icon: RiridaGauge,
  load: () => import('#client/usage/UsageSettings.tsx'),
} satisfies WorkspaceSection
