import '#server/crm/products/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const productCodeInUse = refusal(409, 'CRM_PRODUCT_CODE_IN_USE', 'The product “{0}” has this code already.')
export const sameUnits = refusal(400, 'CRM_SAME_UNITS', 'Two units of a product can not both be called “{0}”.')
