import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

type Section = 'settings' | 'integrations'

/** "Blue Quay Settings": what a menu calls the settings of one workspace among several. */
export function workspaceSettingsLabel(
  workspace: { name?: string | null } | null | undefined,
  language: Language = 'en',
  kind: string = 'settings',
) {
  const name = workspace?.name?.trim() ?? ''
  const label =
    kind === 'integrations'
      ? pickLanguageText(language, `${name} Integrations`, `اتصال‌های ${name}`, `${name} Entegrasyonları`)
      : pickLanguageText(language, `${name} Settings`, `تنظیمات ${name}`, `${name} Ayarları`)
  return label.trim()
}

export const workspaceSettingsUrl = (workspace: string, section: Section = 'settings') =>
  createPageUrl('WorkspaceSettings', { workspace, section })
