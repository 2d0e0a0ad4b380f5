/*
 * Describes two automation steps for a chosen task, one that adds it to the active sprint and one
 * that takes it out, and registers their type under `sprints`.
 */
import { type FeatureRules, ruleStep } from '#common/automations/catalogue/featureRules.ts'

/**
 * Both steps spread this, so a change here reaches both.
 */
const step = { family: 'update', order: 60, task: 'chosen' } as const

const rules = {
  steps: {
    add_to_active_sprint: ruleStep({
      ...step,
      name: ['Add to active sprint', 'افزودن به اسپرینت فعال', 'Etkin sprinte ekle'],
      sentence: ['add it to the active sprint', 'افزودن به اسپرینت فعال', 'etkin sprinte ekle'],
    }),
    remove_from_sprint: ruleStep({
      ...step,
      name: ['Remove from sprint', 'برداشتن از اسپرینت', 'Sprintten çıkar'],
      sentence: ['remove it from the sprint', 'برداشتن از اسپرینت', 'sprintten çıkar'],
    }),
  },
} satisfies FeatureRules
export default rules

declare module '#common/automations/catalogue/featureRules.ts' {
  interface RulesByFeature {
    sprints: typeof rules
  }
}
