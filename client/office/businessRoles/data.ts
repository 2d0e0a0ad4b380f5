import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/office/businessRoles/functions.ts'

export const {
  createBusinessRole,
  createBusinessRoleDefinition,
  deleteBusinessRole,
  deleteBusinessRoleDefinition,
  updateBusinessRoleDefinition,
} = callable(functions)
