import { createContext, use } from 'react'
import type { CrmAccess } from '#common/crm/foundation/functions.ts'

/** From which fields the person's role keeps them. `CrmPrivate` says so to all that it holds. */
export const ClosedFieldsContext = createContext<CrmAccess['closedFields'] | undefined>(undefined)

export const useClosedFields = () => use(ClosedFieldsContext)
