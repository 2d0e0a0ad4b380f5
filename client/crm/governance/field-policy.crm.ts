import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'

export default {
  key: 'field-policy',
  icon: RiridaEyeOff,
  load: () => import('#client/crm/governance/CrmFieldPolicy.tsx'),
} satisfies CrmSection
