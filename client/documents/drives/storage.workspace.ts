import { RiridaHardDrive } from '#client/ui/icons/RiridaHardDrive.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'storage',
  title: ['Storage', 'ذخیره‌سازی', 'Depolama'],
  group: 'connections',
  order: 20,
  icon: RiridaHardDrive,
  load: () => import('#client/documents/drives/WorkspaceStorageSettings.tsx'),
} satisfies WorkspaceSection
