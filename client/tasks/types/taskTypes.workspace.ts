import type { WorkspaceSection } from '#client/admin/shared/WorkspaceSection.ts'
import { RiridaShapes } from '#client/ui/icons/RiridaShapes.ts'

export default {
  key: 'taskTypes',
  title: ['Task Types', 'انواع تسک', 'Görev türleri'],
  group: 'workspace',
  order: 50,
  icon: RiridaShapes,
  load: () => import('#client/tasks/types/TaskTypes.tsx'),
} satisfies WorkspaceSection
