import { expect, test } from 'vitest'
import { workspaceSettingsLabel, workspaceSettingsUrl } from '#client/shell/sidebar/workspaceSettings.ts'

test.each([
  [' Blue Quay ', 'en', 'settings', 'Blue Quay Settings'],
  [' Blue Quay ', 'tr', 'integrations', 'Blue Quay Entegrasyonları'],
  [' Blue Quay ', 'fa', 'anything', 'تنظیمات Blue Quay'],
  ['', 'fa', 'integrations', 'اتصال‌های'],
] as const)('the settings of "%s" in %s (%s) are called "%s"', (name, language, kind, label) => {
  expect(workspaceSettingsLabel({ name }, language, kind)).toBe(label)
})

test('an id can not change what the address says', () => {
  expect(workspaceSettingsUrl('a&section=x')).toBe('/WorkspaceSettings?workspace=a%26section%3Dx&section=settings')
})
