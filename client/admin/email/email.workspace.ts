import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'emailIntegration',
  title: ['Email Integration', 'اتصال ایمیل', 'E-posta entegrasyonu'],
  group: 'connections',
  order: 30,
  icon: RiridaMail,
  load: () => import('#client/admin/email/EmailIntegration.tsx'),
} satisfies WorkspaceSection
