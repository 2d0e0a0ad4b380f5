import { RiridaPlainPeople } from '#client/ui/icons/RiridaPlainPeople.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'people',
  title: ['People', 'افراد', 'Kişiler'],
  group: 'workspace',
  order: 10,
  icon: RiridaPlainPeople,
  load: () => import('#client/people/PeopleSection.tsx'),
} satisfies WorkspaceSection
