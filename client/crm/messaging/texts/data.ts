import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import * as conversations from '#common/crm/messaging/conversations/functions.ts'
import * as functions from '#common/crm/messaging/texts/functions.ts'

const { checkText: check, chooseBackupLine: choose, reviewTextOutcome: review } = conversations
export const { checkText, chooseBackupLine, reviewTextOutcome } = callable({
  checkText: check,
  chooseBackupLine: choose,
  reviewTextOutcome: review,
})
export const { previewPattern, queuePattern, saveCeiling, savePattern } = callable(functions)

type Message = RecordOf<'CrmMessage'>

export const openTextOutcome = createCrmDialog<{ message: Message }>(
  () => import('#client/crm/messaging/texts/TextOutcomeDialog.tsx'),
)
export const openBackupSender = createCrmDialog<{ message: Message }>(
  () => import('#client/crm/messaging/texts/SmsBackupSenderDialog.tsx'),
)
export const openSmsOperations = createCrmDialog<{ panel: RecordOf<'SmsPanel'> }>(
  () => import('#client/crm/messaging/texts/SmsOperationsDialog.tsx'),
)
export const openCeiling = createCrmDialog<{ panel: RecordOf<'SmsPanel'>; current?: RecordOf<'SmsCeiling'> }>(
  () => import('#client/crm/messaging/texts/CeilingForm.tsx'),
)
export const openPattern = createCrmDialog<{ panel: RecordOf<'SmsPanel'>; current?: RecordOf<'SmsPattern'> }>(
  () => import('#client/crm/messaging/texts/PatternForm.tsx'),
)
export const openPatternSending = createCrmDialog<{ definition: RecordOf<'SmsPattern'> }>(
  () => import('#client/crm/messaging/texts/PatternSendPreparation.tsx'),
)
