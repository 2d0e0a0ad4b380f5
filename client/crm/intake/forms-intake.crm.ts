import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'

export default {
  key: 'forms-intake',
  icon: RiridaForms,
  load: () => import('#client/crm/intake/CrmFormsIntake.tsx'),
} satisfies CrmSection
