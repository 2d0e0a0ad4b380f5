import { expect, test } from 'vitest'
import { inboxItemDisplayKind } from '#common/inbox/inboxItemDisplayKind.ts'

test.each([
  ['MEETING_INVITE', 'meeting'],
  ['SPACE_INVITE', 'invite'],
  ['FORM_DECIDED', 'form'],
  ['VAULT_ITEM_KNOWN', 'vault'],
  ['AUTOMATION_FAILED', 'automation'],
  ['CRM_SERVICE_BREACHED', 'crm'],
  ['CAMPAIGN_ANSWERED', 'crm'],
  ['SMS_PANEL_CLOSED', 'crm'],
  ['PAYMENT_ENDED', 'crm'],
  ['FORMS_HANDED_OVER', 'form'],
  ['CRM_RECORD_ASSIGNED', 'assigned'],
  ['SOMETHING_NEW', 'update'],
])('%s has the sign of %s', (type, kind) => {
  expect(inboxItemDisplayKind({ type })).toBe(kind)
})
