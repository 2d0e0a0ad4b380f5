import '#server/crm/links/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const tooManyLinks = refusal(409, 'CRM_LINKS_FULL', 'No more can be connected to this.')
