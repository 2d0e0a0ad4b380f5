/** What these ask for is over once somebody has decided: whoever tells of it then calls `settleInboxItems`. */
const questions = [
  'ACCESS_REQUEST',
  'AUTOMATION_RULE_APPROVAL',
  'CRM_QUOTE_APPROVAL',
  'DOC_APPROVAL',
  'FORM_APPROVAL',
  'FORM_ASSIGNMENT',
  'FORM_REFERRAL',
  'FORM_REQUEST',
  'INTERACTION_COUNTERED',
  'INTERACTION_REQUESTED',
  'ROLLCALL_LEAVE_REQUEST',
  'SPACE_INVITE',
]

/** Whether such a notification waits for a decision, and not only to be read. */
export const awaitsDecision = (type: string) => questions.includes(type)
