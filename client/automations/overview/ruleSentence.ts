import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'
import { ruleHalves } from '#common/automations/sentences/describeAutomationRule.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import type { Language } from '#common/core/text/language.ts'

interface Known extends ReturnType<typeof ruleHalves> {
  names: AutomationNameMaps
  language: Language
}
/** A search reads hundreds of sentences with each letter, and they stay the same. */
const known = new WeakMap<AutomationRuleItem, Known>()

export function ruleSentence(rule: AutomationRuleItem, language: Language, names: AutomationNameMaps) {
  const earlier = known.get(rule)
  if (earlier?.names === names && earlier.language === language) return earlier
  const halves = { ...ruleHalves(rule, language, names), names, language }
  known.set(rule, halves)
  return halves
}
