import '#server/crm/commercial/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const versionOvertaken = refusal(
  409,
  'CRM_QUOTE_VERSION_CHANGED',
  'Version {0} was saved meanwhile. What you have written is still here. If you save again, it becomes the next version.',
)
export const tooManyVersions = refusal(
  409,
  'CRM_QUOTE_FULL',
  'This quotation has {0} versions. Please write a new one.',
)
export const quoteTooLarge = refusal(400, 'CRM_QUOTE_TOO_LARGE', 'No quotation can come to as much as this.')
export const discountTooLarge = refusal(
  400,
  'CRM_QUOTE_DISCOUNT_TOO_LARGE',
  'The discount of “{0}” is more than its price.',
)
export const documentDiscountTooLarge = refusal(
  400,
  'CRM_QUOTE_DOCUMENT_DISCOUNT_TOO_LARGE',
  'The document discount is more than what it comes off.',
)
export const priceChanged = refusal(
  409,
  'CRM_QUOTE_PRICE_CHANGED',
  'The price of “{0}” is another now. What you have written is still here.',
)
export const productGone = refusal(409, 'CRM_QUOTE_PRODUCT_GONE', 'The product “{0}” is no longer there.')
export const reasonMissing = refusal(
  400,
  'CRM_QUOTE_REASON_MISSING',
  'Please say why “{0}” has another price or tax than this customer has.',
)
export const quantityTooFine = refusal(400, 'CRM_QUOTE_QUANTITY', '“{0}” is not divided into such small parts.')
export const bundledTwice = refusal(400, 'CRM_BUNDLED_TWICE', 'The product “{0}” stands there twice.')
export const bundleCurrencies = refusal(
  400,
  'CRM_BUNDLE_CURRENCIES',
  'All products of a bundle have their price in the same currency.',
)
export const sellerUnknown = refusal(400, 'CRM_QUOTE_SELLER', 'The seller does not use the CRM.')
export const itemFieldGone = refusal(
  409,
  'CRM_QUOTE_FIELD_GONE',
  'Quotations no longer show one of these item fields. Please open the quotation again.',
)
export const notAmendable = refusal(
  409,
  'CRM_QUOTE_NOT_AMENDABLE',
  'Only a quotation that this customer has accepted can be amended.',
)
export const noLongerAgreed = refusal(
  409,
  'CRM_QUOTE_REPLACED',
  'The customer has accepted a later quotation in place of this one. Please amend that.',
)
export const otherCurrency = refusal(
  409,
  'CRM_QUOTE_OTHER_CURRENCY',
  'What is amended was invoiced in {0} already. Please keep to that currency.',
)
export const overtaken = refusal(
  409,
  'CRM_QUOTE_OVERTAKEN',
  'Meanwhile another quotation was accepted in place of the one that this amends. Only a new version can amend that.',
)
