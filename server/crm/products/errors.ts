import '#server/crm/products/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const productCodeInUse = refusal(409, 'CRM_PRODUCT_CODE_IN_USE', 'The product “{0}” has this code already.')
