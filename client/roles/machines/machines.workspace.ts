import { RiridaCode } from '#client/ui/icons/RiridaCode.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'apiAccess',
  title: ['Workspace API', 'API ورکاسپیس', 'Çalışma alanı API’si'],
  group: 'connections',
  order: 90,
  icon: RiridaCode,
  load: () => import('#client/roles/machines/WorkspaceSecurityCenter.tsx'),
} satisfies WorkspaceSection
