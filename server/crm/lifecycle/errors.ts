import '#server/crm/lifecycle/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const policyChanged = refusal(
  409,
  'CRM_POLICY_CHANGED',
  'Somebody has published another version of the policy. Please review it again.',
)
export const holdReleased = refusal(409, 'CRM_HOLD_RELEASED', 'This hold has been released already.')
export const erasureChanged = refusal(
  409,
  'CRM_ERASURE_CHANGED',
  'This customer, the policy or a hold has changed since you reviewed the erasure. Please review it again.',
)
export const notErasable = refusal(409, 'CRM_NOT_ERASABLE', 'This customer can not be erased now.')
export const journalBehind = refusal(
  409,
  'CRM_JOURNAL_BEHIND',
  'Erased customers may be back, since this database is older than the journal. Apply the journal again first.',
)
export const noAnchor = refusal(
  409,
  'CRM_NO_JOURNAL_ANCHOR',
  'The server has no last entry of this journal. Whoever runs it has to set ERASURE_ANCHORS first.',
)
export const notOurJournal = refusal(
  400,
  'CRM_NOT_OUR_JOURNAL',
  'This is no signed page of this workspace’s erasure journal.',
)
export const earlierPageMissing = refusal(
  409,
  'CRM_JOURNAL_PAGE_MISSING',
  'An earlier page of the journal is missing. Apply the pages in order.',
)
export const anchorOlder = refusal(
  409,
  'CRM_JOURNAL_ANCHOR_OLD',
  'This page is newer than the last entry of the journal that the server has.',
)
