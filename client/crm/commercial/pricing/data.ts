import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/commercial/pricing/functions.ts'

export const {
  assignmentLifecycle,
  assignments,
  bookAccess,
  bookCustomers,
  bookEntries,
  bookOwner,
  createBook,
  publishBookVersion,
  reviewBookVersion,
  saveAssignment,
  saveBook,
} = callable(functions)
