import { createContext, type ReactNode, use } from 'react'
import type { CrmSectionKey } from '#common/crm/foundation/sections.ts'

/** What an address says: `/CRM?section=deals&record=…`. Links are written `createPageUrl('CRM', { section, record })`. */
export interface CrmPlace {
  section: CrmSectionKey
  record?: string
  customer?: string
  /** What else the section understands, such as the filters of a list. */
  [more: string]: string | undefined
}

export interface CrmPage {
  section: CrmSectionKey
  /** Which one is open. */
  record?: string
  customer?: string
  /** Goes there, as a link does. */
  open: (place: CrmPlace, options?: { replace?: boolean }) => void
  /** On a phone, the button that leads to the other sections: `CrmPageHeader` draws it. */
  sections: ReactNode
}

export const CrmPageContext = createContext<CrmPage | null>(null)

/** What the page of customers shows, and how to go on from there. */
export function useCrmPage(): CrmPage {
  const page = use(CrmPageContext)
  if (!page) throw new Error('useCrmPage must be used on the page of customers')
  return page
}
