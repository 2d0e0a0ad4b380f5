import { RiridaCloudUpload } from '#client/ui/icons/RiridaCloudUpload.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'importsExports',
  title: ['Imports / Exports', 'درون‌ریزی / خروجی', 'İçe / dışa aktarma'],
  group: 'workspace',
  order: 70,
  icon: RiridaCloudUpload,
  load: () => import('#client/transfer/WorkspaceTransfer.tsx'),
} satisfies WorkspaceSection
