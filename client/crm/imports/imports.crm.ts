import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaFolderInput } from '#client/ui/icons/RiridaFolderInput.ts'

export default {
  key: 'imports',
  icon: RiridaFolderInput,
  load: () => import('#client/crm/imports/CrmImports.tsx'),
  loadOne: () => import('#client/crm/imports/ImportPage.tsx'),
} satisfies CrmSection
