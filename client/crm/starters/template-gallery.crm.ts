import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'

export default {
  key: 'template-gallery',
  icon: RiridaTemplates,
  load: () => import('#client/crm/starters/CrmTemplateGallery.tsx'),
} satisfies CrmSection
