/*
 * Passes the shared customer functions through callable once and exports eight of them for the
 * screens.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/customers/functions.ts'

export const {
  archiveCustomer,
  archiveGroup,
  handOnCustomers,
  identityChange,
  identityPreview,
  relate,
  saveCustomer,
  transferCustomer,
} = callable(functions)
