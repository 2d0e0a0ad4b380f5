import '#server/crm/properties/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const archivedHolder = refusal(
  409,
  'CRM_HOLDER_ARCHIVED',
  'This is archived. Restore it to fill in its properties.',
)
export const categoryCircle = refusal(400, 'CRM_CATEGORY_CIRCLE', 'The category “{0}” would lie in itself.')
export const formulaCircle = refusal(400, 'CRM_FORMULA_CIRCLE', 'This formula would need itself: {0}.')
export const formulaInput = refusal(400, 'CRM_FORMULA_INPUT', 'The formula asks for a number that is not there: {0}.')
export const imageUnfit = refusal(
  400,
  'CRM_IMAGE_UNFIT',
  'Choose a still picture in PNG, JPEG or WebP format, of up to 7 MiB and 16 megapixels.',
)
export const optionsMissing = refusal(400, 'CRM_OPTIONS_MISSING', 'Write at least one option.')
export const propertyFilled = refusal(
  409,
  'CRM_PROPERTY_FILLED',
  'People have filled this in already. For values of another type, add a property.',
)
export const propertyFixed = refusal(409, 'CRM_PROPERTY_FIXED', 'What a property is for stays as it was made.')
export const propertyRequired = refusal(400, 'CRM_PROPERTY_REQUIRED', '“{0}” is required and can not be cleared.')
export const propertyRetired = refusal(409, 'CRM_PROPERTY_RETIRED', '“{0}” is not used any more.')
export const referenceClosed = refusal(
  400,
  'CRM_REFERENCE_CLOSED',
  'This is gone, or you may not see it. Choose something else.',
)
export const sightTooLong = refusal(
  409,
  'CRM_SIGHT_TOO_LONG',
  'It takes too long to find out which properties show here. Whoever manages them can simplify their conditions.',
)
export const tooManyConditions = refusal(
  400,
  'CRM_TOO_MANY_CONDITIONS',
  'Whether a property shows can depend on {0} conditions at most.',
)
export const tooManyPlaces = refusal(
  400,
  'CRM_TOO_MANY_PLACES',
  'This number has too many decimal places. So many are possible: {0}.',
)
export const tooManyProperties = refusal(
  409,
  'CRM_TOO_MANY_PROPERTIES',
  'There can be {0} properties for each of these at most.',
)
export const valueUnfit = refusal(400, 'CRM_VALUE_UNFIT', 'This does not fit “{0}”.')
export const wrongRange = refusal(400, 'CRM_WRONG_RANGE', 'The minimum is larger than the maximum.')
