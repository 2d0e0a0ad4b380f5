import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'trash',
  title: ['Deleted', 'حذف‌شده‌ها', 'Silinenler'],
  group: 'workspace',
  order: 90,
  icon: RiridaTrash,
  load: async () => ({ default: (await import('#client/trash/DeletedItems.tsx')).DeletedItems }),
} satisfies WorkspaceSection
