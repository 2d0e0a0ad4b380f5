import { RiridaServer } from '#client/ui/icons/RiridaServer.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'emailHosting',
  title: ['Email Hosting', 'میزبانی ایمیل', 'E-posta barındırma'],
  group: 'connections',
  order: 35,
  icon: RiridaServer,
  load: () => import('#client/email/domains/EmailHosting.tsx'),
} satisfies WorkspaceSection
