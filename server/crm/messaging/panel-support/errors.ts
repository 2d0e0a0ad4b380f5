import '#server/crm/messaging/panel-support/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notExternal = refusal(
  409,
  'PANEL_SUPPORT_KIND',
  'Only service accounts for an SMS panel of the customer can be connected to one.',
)
export const otherCustomer = refusal(
  409,
  'PANEL_SUPPORT_CUSTOMER',
  'This person has no access to the portal of this customer.',
)
export const notBound = refusal(
  409,
  'PANEL_SUPPORT_UNBOUND',
  'The customer’s panel can not be opened. Connect it again.',
)
export const granteeOutside = refusal(
  409,
  'PANEL_SUPPORT_GRANTEE',
  'Only those who can see this service account can get access to its panel.',
)
export const askedAlready = refusal(
  409,
  'PANEL_SUPPORT_ASKED',
  'This colleague has access already, or has asked for it.',
)
export const supportEnded = refusal(409, 'PANEL_SUPPORT_ENDED', 'There is no access to this panel now.')
export const supportSettled = refusal(409, 'PANEL_SUPPORT_SETTLED', 'This was decided already, or has expired.')
