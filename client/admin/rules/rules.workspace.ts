/*
 * Describes the workspace rules as a section of the general group, with its titles in English,
 * Persian and Turkish.
 */
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'rules',
  title: ['Workspace rules', 'قوانین ورکاسپیس', 'Çalışma alanı kuralları'],
  group: 'general',
  order: 20,
  icon: RiridaSliders,
  // The import runs only when load is called, so the page's code is not pulled in with this
  // description.
  load: () => import('#client/admin/rules/WorkspaceRules.tsx'),
} satisfies WorkspaceSection
