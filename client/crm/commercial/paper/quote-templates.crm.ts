import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'

export default {
  key: 'quote-templates',
  icon: RiridaStickyNote,
  load: () => import('#client/crm/commercial/paper/CrmQuoteRenderingTemplates.tsx'),
} satisfies CrmSection
