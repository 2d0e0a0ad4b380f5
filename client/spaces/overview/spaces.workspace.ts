import type { WorkspaceSection } from '#client/admin/shared/WorkspaceSection.ts'
import { RiridaSpaces } from '#client/ui/icons/RiridaSpaces.ts'

export default {
  key: 'spaces',
  title: ['Spaces', 'فضاها', 'Alanlar'],
  group: 'workspace',
  order: 20,
  icon: RiridaSpaces,
  load: () => import('#client/spaces/overview/SpacesOverview.tsx'),
} satisfies WorkspaceSection
