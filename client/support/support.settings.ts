import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'
import { mayOperate, operatorRoleOf } from '#common/access/operators.ts'

export default {
  key: 'support',
  title: ['Help & Support', 'راهنما و پشتیبانی', 'Yardım ve destek'],
  order: 90,
  load: () => import('#client/support/SupportConversation.tsx'),
  isFor: user => !mayOperate(operatorRoleOf(user, user.access_settings), 'support'),
} satisfies SettingsSection
