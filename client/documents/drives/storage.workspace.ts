import type { WorkspaceSection } from '#client/admin/shared/WorkspaceSection.ts'
import { RiridaHardDrive } from '#client/ui/icons/RiridaHardDrive.ts'

export default {
  key: 'storage',
  title: ['Storage', 'ذخیره‌سازی', 'Depolama'],
  group: 'connections',
  order: 20,
  icon: RiridaHardDrive,
  load: () => import('#client/documents/drives/WorkspaceStorageSettings.tsx'),
} satisfies WorkspaceSection
