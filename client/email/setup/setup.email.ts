/*
 * Describes mailbox connections as a whole section of the email page, whose component is imported
 * only when load is called.
 */
import type { EmailSection } from '#client/email/shared/EmailSection.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'

export default {
  key: 'CONNECTIONS',
  title: ['Mailbox connections', 'اتصال‌های صندوق', 'Posta kutusu bağlantıları'],
  order: 90,
  isWhole: true,
  icon: RiridaSettings,
  load: () => import('#client/email/setup/WorkspaceMailboxSetup.tsx'),
} satisfies EmailSection
