import { parametersOf } from '#common/automations/catalogue/actions.ts'
import {
  AI_ANSWER_VARIABLE,
  variablePattern,
  variablesAfter,
  WRITTEN_KINDS,
} from '#common/automations/catalogue/variables.ts'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'

/** All that texts of steps name in the manner of variables, as it was typed and as it is called. */
export const namedVariables = (actions: readonly AutomationAction[]) =>
  flattenActions(actions).flatMap(({ type, params }) =>
    parametersOf(type).flatMap(([name, { kind }]) => {
      const text = params?.[name]
      if (typeof text !== 'string' || !WRITTEN_KINDS.includes(kind)) return []
      return [...text.matchAll(variablePattern)].map(([whole, asked = '']) => [whole, asked] as const)
    }),
  )

/** What texts of steps name as if it was a variable. After this event, it goes out as it was typed. */
export function unknownVariables(event: string, actions: readonly AutomationAction[]) {
  const known = [...variablesAfter(event), AI_ANSWER_VARIABLE]
  const unknown = namedVariables(actions).flatMap(([whole, asked]) =>
    known.includes(`{{${asked}}}`) || /^today\+\d+$/.test(asked) ? [] : [whole],
  )
  return [...new Set(unknown)]
}
