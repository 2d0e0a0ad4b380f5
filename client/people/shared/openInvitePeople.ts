import { createDialog } from '#client/ui/kit/createDialog.ts'

/** For whoever has one of the permissions `INVITING`. */
export const openInvitePeople = createDialog(() => import('#client/people/InvitePeople.tsx'))
