import '#server/crm/automations/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const noRecord = refusal(400, 'CRM_NO_RECORD', 'There is no record here on which this step could work.')
export const propertyUnfit = refusal(
  400,
  'CRM_PROPERTY_UNFIT',
  'A rule can not change the property “{0}” in this way. Choose another change for it.',
)
