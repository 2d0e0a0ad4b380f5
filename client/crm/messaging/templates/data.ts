import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/messaging/templates/functions.ts'

export const { saveMessageTemplate } = callable(functions)

export const openTemplateEditor = createCrmDialog<{ template?: RecordOf<'CrmMessageTemplate'> }>(
  () => import('#client/crm/messaging/templates/MessageTemplateEditor.tsx'),
)
export const openTemplateHistory = createCrmDialog<{ template: RecordOf<'CrmMessageTemplate'> }>(
  () => import('#client/crm/messaging/templates/MessageTemplateHistory.tsx'),
)
