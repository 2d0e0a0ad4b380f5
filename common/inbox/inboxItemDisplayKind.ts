import type { RecordOf } from '#common/core/records.ts'

/** The first whose words the type of a notification holds says what it is. */
const kinds = {
  attendance: ['ROLLCALL'],
  meeting: ['MEETING'],
  invite: ['INVITE'],
  reaction: ['REACTION'],
  unassigned: ['UNASSIGN'],
  assigned: ['ASSIGN'],
  mention: ['MENTION'],
  comment: ['COMMENT'],
  shared: ['SHARE', 'ACCESS'],
  call: ['CALL'],
  message: ['CHAT', 'MESSAGE'],
  reminder: ['REMINDER', 'DUE'],
  interaction: ['INTERACTION'],
  conflict: ['CONFLICT'],
  support: ['SUPPORT'],
  task: ['TASK'],
  form: ['FORM_', 'FORMS_'],
  vault: ['VAULT'],
  automation: ['AUTOMATION'],
  crm: ['CRM_', 'CAMPAIGN_', 'ACCOUNTING_', 'MERCHANT_', 'PAYMENT_', 'SMS_'],
} as const
export type InboxDisplayKind = keyof typeof kinds | 'update'

/** What kind of news it is, for its sign. */
export const inboxItemDisplayKind = ({ type }: Pick<RecordOf<'InboxItem'>, 'type'>) =>
  (Object.keys(kinds) as (keyof typeof kinds)[]).find(kind => kinds[kind].some(word => type.includes(word))) ?? 'update'
