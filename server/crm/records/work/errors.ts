import '#server/crm/records/work/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const recoveryBegun = refusal(409, 'CRM_RECOVERY_BEGUN', 'One original recovery Task is already linked.')
