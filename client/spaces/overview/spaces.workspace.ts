import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'spaces',
  title: ['Spaces', 'فضاها', 'Alanlar'],
  group: 'workspace',
  order: 20,
  icon: RiridaSpaces,
  load: () => import('#client/spaces/overview/SpacesOverview.tsx'),
} satisfies WorkspaceSection
