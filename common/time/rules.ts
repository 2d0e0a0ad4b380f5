/*
 * Gives automations an event for time that was added and a step that logs some, and adds both to
 * `RulesByFeature` under `time`.
 */
import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'
import { factsWithTask } from '#common/tasks/rules/facts.ts'

/**
 * The check in `lacks` is true when minutes are missing, and 1440 is one whole day. The default of
 * 30 passes; 0, 2.5, 1441 and the text "30" do not, since `Number.isInteger` refuses strings.
 */
const rules = {
  events: {
    'task.time_logged': {
      name: ['Time added', 'زمان ثبت شد', 'Süre kaydedildi'],
      family: 'tasks',
      icon: 'clock',
      facts: factsWithTask,
      scopes: ['SPACE', 'LIST'],
    },
  },
  steps: {
    log_task_time: ruleStep({
      name: ['Log time', 'ثبت زمان', 'Süre kaydet'],
      family: 'update',
      order: 60,
      params: { minutes: 'number' },
      default: { minutes: 30 },
      sentence: ['log {minutes} minute{s}', 'ثبت {minutes} دقیقه کار', '{minutes} dakika süre kaydet'],
      lacks: [
        [
          ['Enter 1–1440 minutes.', 'از ۱ تا ۱۴۴۰ دقیقه وارد کنید.', '1–1440 dakika girin.'],
          ({ minutes }) => !(Number.isInteger(minutes) && Number(minutes) >= 1 && Number(minutes) <= 1440),
        ],
      ],
    }),
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    time: typeof rules
  }
}
