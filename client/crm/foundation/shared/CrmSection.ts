import type { ComponentType } from 'react'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import type { SkeletonVariant } from '#client/ui/loaders/SkeletonLayout.tsx'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

/**
 * A section of the page for customers, sales and service. Its name and its group stand in
 * `common/crm/foundation/sections.ts`; its screen is the default export of a file `….crm.ts`, wherever that lies in `client/crm`:
 *
 *     // client/crm/records/list/deals.crm.ts
 *     export default {
 *       key: 'deals',
 *       icon: RiridaHandshake,
 *       load: () => import('#client/crm/records/list/RecordList.tsx'),
 *       loadOne: () => import('#client/crm/records/page/RecordPage.tsx'),
 *     } satisfies CrmSection
 *
 * What has no such file is not offered. A screen brings its own `AppPage`; `useCrmPage()` tells it which section is open.
 */
export interface CrmSection {
  key: CrmSectionKey
  icon: RiridaIcon
  /** The shape of what is coming, for as long as it loads, if that is no list. */
  skeleton?: SkeletonVariant
  load: () => Promise<{ default: ComponentType }>
  /** Shows one record or customer instead, when the address names it: `/CRM?section=deals&record=…`. It begins afresh for each. */
  loadOne?: () => Promise<{ default: ComponentType<{ id: string }> }>
  /** Draws how much waits there, beside its name: mostly a `SidebarRowCount`. */
  loadCount?: () => Promise<{ default: ComponentType }>
}
