import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Lets somebody say which sections stand first. */
export const openDailyView = createDialog(() => import('#client/crm/foundation/DailyViewDialog.tsx'))
