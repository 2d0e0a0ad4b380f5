import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaVault } from '#client/ui/icons/RiridaVault.ts'

export default {
  key: 'vault-import',
  icon: RiridaVault,
  load: () => import('#client/crm/messaging/phonebooks/CrmVaultPhonebookImport.tsx'),
} satisfies CrmSection
