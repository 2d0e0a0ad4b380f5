import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/accounting/apps/functions.ts'

export const { saveAccountingApp } = callable(functions)

export const openAccountingApp = createCrmDialog<{
  connection: RecordOf<'CrmAccountingConnection'>
  profile?: RecordOf<'CrmAccountingApp'>
}>(() => import('#client/crm/accounting/apps/AccountingAppProfileEditor.tsx'))
