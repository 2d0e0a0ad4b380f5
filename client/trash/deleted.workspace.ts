import type { WorkspaceSection } from '#client/admin/shared/WorkspaceSection.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'

export default {
  key: 'trash',
  title: ['Deleted', 'حذف‌شده‌ها', 'Silinenler'],
  group: 'workspace',
  order: 90,
  icon: RiridaTrash,
  load: async () => ({ default: (await import('#client/trash/DeletedItems.tsx')).DeletedItems }),
} satisfies WorkspaceSection
