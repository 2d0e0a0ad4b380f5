import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPlug } from '#client/ui/icons/RiridaPlug.ts'

export default {
  key: 'connector-operations',
  icon: RiridaPlug,
  load: () => import('#client/crm/connectors/ConnectorOperations.tsx'),
} satisfies CrmSection
