import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'security',
  title: ['Security & Permissions', 'امنیت و مجوزها', 'Güvenlik ve izinler'],
  group: 'workspace',
  order: 30,
  icon: RiridaSecurity,
  load: () => import('#client/roles/security/SecuritySettings.tsx'),
} satisfies WorkspaceSection
