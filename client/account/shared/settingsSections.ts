import type { SettingsSection } from '#client/ui/sections/SettingsSection.ts'

/** Every Something.settings.ts of the client, wherever it lies, is a tab of the settings page. */
const files = import.meta.glob<SettingsSection>('../../**/*.settings.ts', { import: 'default', eager: true })

export const settingsSections = Object.values(files).toSorted((a, b) => a.order - b.order)
