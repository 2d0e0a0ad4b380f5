import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openNameQuestion = createDialog(() => import('#client/account/NameDialog.tsx'))
