import { RiridaShapes } from '#client/ui/icons/RiridaShapes.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'taskTypes',
  title: ['Task Types', 'انواع تسک', 'Görev türleri'],
  group: 'workspace',
  order: 50,
  icon: RiridaShapes,
  load: () => import('#client/tasks/types/TaskTypes.tsx'),
} satisfies WorkspaceSection
