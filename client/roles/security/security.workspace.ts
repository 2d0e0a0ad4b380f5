import type { WorkspaceSection } from '#client/admin/shared/WorkspaceSection.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'

export default {
  key: 'security',
  title: ['Security & Permissions', 'امنیت و مجوزها', 'Güvenlik ve izinler'],
  group: 'workspace',
  order: 30,
  icon: RiridaSecurity,
  load: () => import('#client/roles/security/SecuritySettings.tsx'),
} satisfies WorkspaceSection
