import '#server/crm/portal/copy.ts'
import { refusal } from '#server/core/errors.ts'

/** Whatever is wrong, the answer is the same. */
export const portalClosed = refusal(403, 'CRM_PORTAL_CLOSED', 'This page is not open to you any more.')
export const verifyFirst = refusal(409, 'CRM_PORTAL_VERIFY_EMAIL', 'Verify your email address first.')
