/*
 * Describes to the automation rules what attendance sessions offer: one family and the two events
 * of a session starting and closing. Both events spread the same base and add only their own name,
 * and the module declaration makes the result known by type under `attendance`.
 */
import type { FeatureRules, RuleEvent } from '#common/automations/catalogue/featureRules.ts'
import { personFilter } from '#common/automations/catalogue/personFilter.ts'

/**
 * Has no `name` yet, hence the `Partial`. A change to the facts, filter or sample here reaches
 * both events.
 */
const event = {
  family: 'rollcall',
  app: 'rollcall',
  facts: ['title', 'description', 'creator', 'workspace', 'member_email', 'source_type'],
  filters: { memberEmail: personFilter },
  samples: [
    {
      id: 'rollcall-session',
      name: ['Attendance session', 'جلسهٔ حضور و غیاب', 'Yoklama oturumu'],
      title: ['Attendance session', 'جلسهٔ حضور و غیاب', 'Yoklama oturumu'],
      description: [
        'An attendance session changed state',
        'وضعیت جلسهٔ حضور و غیاب تغییر کرد',
        'Bir yoklama oturumunun durumu değişti',
      ],
      context: { source_type: 'rollcall' },
    },
  ],
} satisfies Partial<RuleEvent>

/**
 * The key under `families` has to stay the same as `event.family`, which points to it.
 */
const rules = {
  families: { rollcall: { name: ['Attendance', 'حضور و غیاب', 'Katılım'], icon: 'calendar', order: 150 } },
  events: {
    'rollcall.started': { ...event, name: ['Attendance started', 'حضور و غیاب آغاز شد', 'Yoklama başladı'] },
    'rollcall.closed': { ...event, name: ['Attendance closed', 'حضور و غیاب بسته شد', 'Yoklama kapandı'] },
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    attendance: typeof rules
  }
}
