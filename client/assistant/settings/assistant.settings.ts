import { isOrlekOffered } from '#client/core/access/orlek.ts'
import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'

export default {
  key: 'assistant',
  title: ['Orlek', 'اورلک', 'Orlek'],
  order: 35,
  load: () => import('#client/assistant/settings/AssistantSettingsSection.tsx'),
  isFor: isOrlekOffered,
} satisfies SettingsSection
