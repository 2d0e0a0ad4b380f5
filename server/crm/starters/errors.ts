import { refusal } from '#server/core/errors.ts'

export const noSpaceForForm = refusal(
  409,
  'CRM_STARTER_NO_SPACE',
  'There is no space yet in which the form could lie. Make one first.',
)
export const otherProperty = refusal(
  409,
  'CRM_STARTER_OTHER_PROPERTY',
  'The property “{0}” has the same code, and holds something else.',
)
export const previewedOther = refusal(
  409,
  'CRM_STARTER_PREVIEW',
  'Something has changed since the preview. Look at it again.',
)
