import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'

export default {
  key: 'accessPassword',
  title: ['Access Password', 'رمز دسترسی', 'Erişim şifresi'],
  group: 'workspace',
  order: 60,
  icon: RiridaLock,
  load: () => import('#client/admin/password/AccessPasswordSettings.tsx'),
} satisfies WorkspaceSection
