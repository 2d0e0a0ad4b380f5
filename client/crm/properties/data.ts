import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/crm/properties/functions.ts'

export const {
  configureObject,
  configureProperty,
  propertyChoices,
  readProperties,
  readPropertyHistory,
  saveProperty,
} = callable(functions)
