import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSprout } from '#client/ui/icons/RiridaSprout.ts'

export default {
  key: 'acquisition',
  icon: RiridaSprout,
  load: () => import('#client/crm/inquiries/CrmAcquisition.tsx'),
} satisfies CrmSection
