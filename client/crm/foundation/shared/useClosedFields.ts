import { createContext, use } from 'react'
import type { CrmAccess } from '#common/crm/foundation/functions.ts'

/** From which fields the person's role keeps them. `CrmPrivate` says so to all that it holds. */
export const ClosedFieldsContext = createContext<CrmAccess['closedFields'] | undefined>(undefined)

export const useClosedFields = () => use(ClosedFieldsContext)

/** The same for what has to do with a certain field: `isLocked('stage_id')`. What is hidden is locked too. */
export function useFieldAccess() {
  const closed = useClosedFields()
  return {
    isHidden: (field: string) => !!closed?.read.includes(field),
    isLocked: (field: string) => !!closed?.write.includes(field),
  }
}
