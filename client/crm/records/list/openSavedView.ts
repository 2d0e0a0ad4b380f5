import type { SavedViewDialogProps } from '#client/crm/records/list/SavedViewDialog.tsx'
import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openSavedView = createDialog<Omit<SavedViewDialogProps, 'onClose'>>(
  () => import('#client/crm/records/list/SavedViewDialog.tsx'),
)
