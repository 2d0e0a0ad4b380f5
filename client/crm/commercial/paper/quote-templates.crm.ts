import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'

export default {
  key: 'quote-templates',
  icon: RiridaStickyNote,
  needs: 'configure',
  load: () => import('#client/crm/commercial/paper/CrmQuoteRenderingTemplates.tsx'),
} satisfies CrmSection
