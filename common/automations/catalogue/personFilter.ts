import { normalizeEmail } from '#common/access/principals.ts'
import type { RuleFilter } from '#common/automations/catalogue/featureRules.ts'

/** Narrows an event down to one person: whom it is about. */
export const personFilter = {
  kind: 'person',
  name: ['Choose person', 'انتخاب فرد', 'Kişi seçin'],
  join: ['for', 'برای', 'kişi:'],
  sentence: ['for {0}', 'برای {0}', 'kişi: {0}'],
  passes: (wanted, { context }) =>
    normalizeEmail(context.assignee_email ?? context.member_email) === normalizeEmail(wanted),
} as const satisfies RuleFilter
