import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/properties/functions.ts'

export const {
  configureObject,
  configureProperty,
  previewFormula,
  propertyChoices,
  propertyUses,
  readOwnColumns,
  readProperties,
  readPropertyHistory,
  saveProperty,
} = callable(functions)

export const addEntry = (entry: Pick<RecordOf<'CrmEntry'>, 'object_id' | 'name'>) => entities.CrmEntry.create(entry)
export const changeEntry = (id: string, patch: Patch<'CrmEntry'>) => entities.CrmEntry.update(id, patch)
