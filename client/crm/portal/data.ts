/*
 * Turns the portal's shared function definitions into the functions by which the client calls
 * them.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/portal/functions.ts'

export const {
  askForPortalAccount,
  enterPortal,
  invitePortalCustomer,
  joinPortal,
  listOwnPortals,
  previewPortalInvite,
  revokePortalAccess,
  revokePortalInvite,
} = callable(functions)
