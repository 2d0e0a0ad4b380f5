import type { SettingsSection } from '#client/account/shared/SettingsSection.ts'
import { ORLEK_UI_ENABLED } from '#client/core/access/orlek.ts'
import { isPreviewUser } from '#common/access/identities.ts'

export default {
  key: 'assistant',
  title: ['Orlek', 'اورلک', 'Orlek'],
  order: 35,
  load: () => import('#client/assistant/settings/AssistantSettingsSection.tsx'),
  isFor: user => ORLEK_UI_ENABLED && isPreviewUser(user, user.access_settings),
} satisfies SettingsSection
