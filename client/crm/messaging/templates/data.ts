/*
 * Gives the template screens their save calls and the functions that open their dialogs.
 */
import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as functions from '#common/crm/messaging/templates/functions.ts'
import type { TemplateKind } from '#common/crm/messaging/templates/records.ts'

export const { saveMessageTemplate, saveEmailTemplate } = callable(functions)

/**
 * The dialogs are imported on demand. The editor itself imports saveMessageTemplate from here, so
 * a static import would make the two modules depend on each other in a circle.
 */
export const openTemplateEditor = createCrmDialog<{ template?: RecordOf<'CrmMessageTemplate'> }>(
  () => import('#client/crm/messaging/templates/MessageTemplateEditor.tsx'),
)
export const openEmailTemplateEditor = createCrmDialog<{ template?: RecordOf<'CrmEmailTemplate'> }>(
  () => import('#client/crm/messaging/templates/EmailTemplateEditor.tsx'),
)
export const openTemplateHistory = createCrmDialog<{ kind: TemplateKind; template: RecordOf<TemplateKind> }>(
  () => import('#client/crm/messaging/templates/TemplateHistory.tsx'),
)
