import type { Words } from '#common/core/text/words.ts'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

/**
 * What people write once and then use for many customers. The gallery of the CRM says where; each feature names its own in a file
 * `….crmTemplates.ts`:
 *
 *     // client/plants/plants.crmTemplates.ts
 *     export default [
 *       { id: 'D90', name: ['Care card', 'کارت نگهداری', 'Bakım kartı'], owner: 'APPLICATION', state: 'OWNER', to: '/Plants' },
 *     ] satisfies CrmTemplate[]
 */
export interface CrmTemplate {
  /** Its family, and a number that no other one of it has. */
  id: `${TemplateFamily}${number}`
  name: Words
  owner: TemplateOwner
  state: TemplateState
  /** What somebody has to give it, where its state does not say that. */
  needs?: Words
  /** Where it is written: in a section of the CRM, or elsewhere. */
  section?: CrmSectionKey
  to?: string
}

/** Documents, agreements, messages, and what other apps hold. */
export const TEMPLATE_FAMILIES = ['D', 'C', 'M', 'N'] as const
export type TemplateFamily = (typeof TEMPLATE_FAMILIES)[number]
/** READY: it can be written. CONTENT: it is sent, and so needs more than words. OWNER: its app sets it up. */
export type TemplateState = 'READY' | 'CONTENT' | 'OWNER'
export type TemplateOwner = 'QUOTATIONS' | 'DOCUMENTS' | 'MESSAGING' | 'APPLICATION'
