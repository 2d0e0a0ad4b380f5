/*
 * Describes the automation step that applies a template to a task, and adds its type to
 * `RulesByFeature` under `templates`. The `modes` table serves twice: as the choices of the `mode`
 * parameter and as what `lacksChoice` checks against, so the two can't drift apart.
 */
import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'
import { lacksAny, lacksChoice } from '#common/automations/model/lacks.ts'

/**
 * `default` below names the key `fill`, so renaming it here means changing it there too.
 */
const modes = {
  fill: ['Fill in what is empty', 'پر کردن جاهای خالی', 'Boş olanları doldur'],
  replace: ['Replace what is there', 'جایگزینی آنچه هست', 'Var olanı değiştir'],
} as const

/**
 * `satisfies` checks the shape but keeps the exact keys, which `typeof rules` then hands to the
 * catalogue.
 */
const rules = {
  steps: {
    apply_template_to_task: ruleStep({
      name: ['Apply a template to the task', 'به‌کار بردن قالب روی تسک', 'Göreve şablon uygula'],
      family: 'update',
      order: 60,
      task: 'chosen',
      params: {
        templateId: 'template',
        mode: { kind: 'choice', name: ['How to apply it', 'روش به‌کارگیری', 'Nasıl uygulanacağı'], choices: modes },
      },
      default: { mode: 'fill' },
      sentence: ['apply the template {templateId}', 'به‌کار بردن قالب {templateId}', '{templateId} şablonunu uygula'],
      lacks: [
        lacksAny(['Choose a task template.', 'قالب تسک را انتخاب کنید.', 'Görev şablonu seçin.'], 'templateId'),
        lacksChoice(
          [
            'Choose how to apply the template.',
            'شیوهٔ به‌کار بردن قالب را انتخاب کنید.',
            'Şablonun nasıl uygulanacağını seçin.',
          ],
          'mode',
          modes,
        ),
      ],
    }),
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    templates: typeof rules
  }
}
