import type { FeatureRules } from '#common/automations/catalogue/featureRules.ts'
import { dateSteps } from '#common/tasks/rules/dateSteps.ts'
import { taskEvents } from '#common/tasks/rules/events.ts'
import { taskFacts } from '#common/tasks/rules/facts.ts'
import { fieldSteps } from '#common/tasks/rules/fieldSteps.ts'
import { newSteps } from '#common/tasks/rules/newSteps.ts'
import { peopleSteps } from '#common/tasks/rules/peopleSteps.ts'

const rules = {
  families: {
    tasks: { name: ['Tasks', 'تسک‌ها', 'Görevler'], icon: 'tasks', order: 15 },
    assignment: { name: ['People', 'افراد', 'Kişiler'], icon: 'people', order: 20 },
    dates: { name: ['Dates', 'تاریخ‌ها', 'Tarihler'], icon: 'calendar', order: 30 },
    update: { name: ['Change', 'تغییر', 'Değiştir'], icon: 'flag', order: 40 },
    create: { name: ['Create', 'ایجاد', 'Oluştur'], icon: 'plus', order: 45 },
    move: { name: ['Move', 'جابه‌جایی', 'Taşı'], icon: 'route', order: 50 },
    checklists: { name: ['Checklists', 'چک‌لیست‌ها', 'Kontrol listeleri'], icon: 'tasks', order: 65 },
  },
  events: taskEvents,
  steps: { ...peopleSteps, ...dateSteps, ...fieldSteps, ...newSteps },
  facts: taskFacts,
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    tasks: typeof rules
  }
}
