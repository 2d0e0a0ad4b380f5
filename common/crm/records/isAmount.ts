import type { Decimal } from '#common/core/decimals.ts'

/** An amount as the CRM takes it: nothing below zero, and up to four places. */
export const isAmount = (text: Decimal | undefined): text is Decimal => /^\d{1,15}(\.\d{1,4})?$/.test(text ?? '')
