/*
 * Defines the refusals of the accounting code, each with an HTTP status, a code for programs and
 * an English message. Callers throw the result of calling one, and their arguments fill the
 * numbered places of the message. The bare import of copy.ts is there for its effect alone: it
 * registers the translations of these messages.
 */
import '#server/crm/accounting/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const connectionClosed = refusal(
  409,
  'ACCOUNTING_CONNECTION_CLOSED',
  'This connection is deactivated. What is known from it stays, but nothing more comes in.',
)
export const rowsConflict = refusal(
  409,
  'ACCOUNTING_CONFLICT',
  'Nothing was stored: {0} rows conflict with what this source has said before.',
)
export const tooManyRowsToday = refusal(
  429,
  'ACCOUNTING_TOO_MANY_ROWS',
  'A workspace can bring in {0} rows a day. Please go on tomorrow.',
)
/**
 * `readRows` recognizes this refusal and `wrongRow` by their shared code and lets both through as
 * they are, so a new code here has to be changed there too.
 */
export const unreadableFile = refusal(400, 'ACCOUNTING_INPUT', 'This file can not be read as it is.')
export const wrongRow = refusal(400, 'ACCOUNTING_INPUT', 'Row {0}, {1}: {2}')
export const connectionExists = refusal(
  409,
  'ACCOUNTING_CONNECTION_EXISTS',
  'This company is connected already, as “{0}”.',
)
export const tooManyConnections = refusal(
  409,
  'ACCOUNTING_TOO_MANY',
  'A workspace can have {0} accounting connections.',
)
export const accountBound = refusal(
  409,
  'ACCOUNTING_ACCOUNT_BOUND',
  'This account belongs to another customer already: “{0}”.',
)
export const noCustomerAccount = refusal(400, 'ACCOUNTING_NO_ACCOUNT', 'This is no account of a customer there.')
export const otherCustomer = refusal(
  409,
  'ACCOUNTING_OTHER_CUSTOMER',
  'This stands in no account of this customer. First say on their page which account is theirs.',
)
/**
 * Shares its code with `tooManyConnections`; only the message tells the two apart.
 */
export const tooManyLinks = refusal(409, 'ACCOUNTING_TOO_MANY', 'A record can have {0} finance references.')
export const otherMode = refusal(
  409,
  'ACCOUNTING_OTHER_MODE',
  'This connection takes nothing from programs. Its mode has to be “Authenticated system push”.',
)
export const odooNotConnected = refusal(409, 'ACCOUNTING_NO_ODOO', 'First connect this company to Odoo.')
