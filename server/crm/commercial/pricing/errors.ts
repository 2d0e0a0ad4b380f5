/*
 * Defines how price books say no: each refusal has an HTTP status, a fixed code and an English
 * sentence, whose placeholders are filled in by whoever throws it. Input that is wrong in itself
 * gets 400, such as a period that ends before it begins; input at odds with what is stored gets
 * 409. The copy is imported without a name, just so that it is loaded.
 */
import '#server/crm/commercial/pricing/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const bookArchived = refusal(409, 'CRM_PRICE_BOOK_ARCHIVED', 'The price book “{0}” is archived.')
export const bookFull = refusal(409, 'CRM_PRICE_BOOK_FULL', 'This price book has {0} versions. Please make a new one.')
export const samePrices = refusal(409, 'CRM_SAME_PRICES', 'These are the prices of the last version.')
export const noSuchPeriod = refusal(400, 'CRM_PRICE_PERIOD', 'A version ends no earlier than it begins.')
export const productEnded = refusal(
  409,
  'CRM_PRICE_ENDED',
  '“{0}” is archived, or counted in another unit. Take out its prices, or enter them again.',
)
export const bandEmpty = refusal(400, 'CRM_PRICE_BAND_EMPTY', '“{0}” from {1}: the quantity ends before it begins.')
export const bandsOverlap = refusal(400, 'CRM_PRICE_BANDS_OVERLAP', '“{0}” has two prices from {1} on.')
export const tooManyBands = refusal(400, 'CRM_PRICE_BANDS_FULL', '“{0}” can have {1} prices at most.')
export const currencyTaken = refusal(
  409,
  'CRM_PRICES_ASSIGNED',
  'This customer has “{0}” for {1} already. Change that, or end it first.',
)
export const otherCurrency = refusal(
  409,
  'CRM_PRICES_OTHER_CURRENCY',
  'The prices of “{0}” are not in {1}. Assign it beside the book of now.',
)
