import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openNewView = createDialog(() => import('#client/tasks/views/previews/NewViewDialog.tsx'))
