import { emitEntityChange } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/support/functions.ts'

export const {
  readSupportDesk,
  readServiceUpdates,
  openSupportCase,
  readSupportCase,
  writeSupportMessage,
  decideSupportAccess,
  revokeSupportAccess,
} = callable(functions)

/** Whoever shows cases reads them again. */
export const announceCases = (id: string | null = null) => emitEntityChange('SupportCase', 'updated', null, id)
