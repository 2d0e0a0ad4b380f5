import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { ConsentCase } from '#common/crm/consent/consentStatus.ts'
import * as functions from '#common/crm/consent/functions.ts'

export const { approveResubscription, listErasedConsents, readResubscription, saveConsent } = callable(functions)

/** Notes what a customer has said of messages to one of their numbers or addresses. */
export const openConsentEditor = createCrmDialog<{ asked: ConsentCase }>(
  () => import('#client/crm/consent/ConsentEditor.tsx'),
)
/** Lets messages go again to a customer who had opted out. */
export const openResubscription = createCrmDialog<{ asked: ConsentCase }>(
  () => import('#client/crm/consent/ResubscriptionReview.tsx'),
)
