import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import type { FormIntake } from '#common/crm/intake/functions.ts'

export interface FormIntakeProps {
  response_id: string
  /** As the person has read it. */
  intake: FormIntake
}

/** Asks whose a response is, and what becomes of it. */
export const openFormIntake = createCrmDialog<FormIntakeProps>(() => import('#client/crm/intake/FormIntakeReview.tsx'))
