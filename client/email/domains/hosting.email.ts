import type { EmailSection } from '#client/email/shared/EmailSection.ts'
import { RiridaServer } from '#client/ui/icons/RiridaServer.ts'

export default {
  key: 'HOSTING',
  title: ['Email Hosting', 'میزبانی ایمیل', 'E-posta barındırma'],
  order: 95,
  isWhole: true,
  icon: RiridaServer,
  isShown: ({ isAdminLike }) => isAdminLike,
  load: () => import('#client/email/domains/EmailHostingPage.tsx'),
} satisfies EmailSection
