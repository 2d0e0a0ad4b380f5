import type { EntityChangeEvent } from '#client/core/data/changes.ts'

/**
 * Whether a customer may have agreed to something else by now: all that becomes of a quotation is noted on its version. Records of the CRM
 * change all day.
 */
export const isOfAgreement = ({ entity }: Pick<EntityChangeEvent, 'entity'>) => entity === 'CrmQuoteVersion'
