import type { PackRule } from '#common/automations/packs/builtInAutomationPacks.ts'
import { fromPackRule } from '#server/automations/packs/ruleDocuments.ts'
import { createRule } from '#server/automations/rules/saveRule.ts'
import type { Changing } from '#server/core/feature.ts'

/** Makes a rule of the caller that does nothing before somebody has switched it on. */
export const proposeRule = (rule: PackRule, c: Changing) => createRule(fromPackRule(rule, false), c)
