import { parametersOf } from '#common/automations/catalogue/actions.ts'
import {
  AI_ANSWER_VARIABLE,
  AUTOMATION_VARIABLES,
  variablePattern,
  WRITTEN_KINDS,
} from '#common/automations/catalogue/variables.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

const known: readonly string[] = [...AUTOMATION_VARIABLES, AI_ANSWER_VARIABLE]

/** What texts of steps name as if it was a variable. It goes out as it was typed. */
export const unknownVariables = (actions: readonly AutomationAction[]) => [
  ...new Set(
    flattenActions(actions).flatMap(({ type, params }) =>
      parametersOf(type).flatMap(([name, { kind }]) => {
        const text = params?.[name]
        if (typeof text !== 'string' || !WRITTEN_KINDS.includes(kind)) return []
        return [...text.matchAll(variablePattern)].flatMap(([whole, asked = '']) =>
          known.includes(`{{${asked}}}`) || /^today\+\d+$/.test(asked) ? [] : [whole],
        )
      }),
    ),
  ),
]
