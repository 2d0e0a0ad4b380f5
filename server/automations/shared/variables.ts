import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { Reading } from '#server/core/feature.ts'

/** None is looked up before a text names it. */
export type VariableValues = Readonly<Record<string, () => Value | Promise<Value>>>
type Value = string | number | null | undefined

/** In the name of the person as whom a rule runs. */
export type VariableReader = Pick<Reading, 'list' | 'asSystem' | 'queries' | 'caller'>

type Read = (event: AutomationEvent, c: VariableReader, address: string) => VariableValues

const offered: Read[] = []

/** Fills in the `variables` that the `rules.ts` of a feature names with its events. It stands in its `offerToRules.ts`. */
export const offerVariables = (read: Read) => void offered.push(read)

export const offeredVariables = (...about: Parameters<Read>): VariableValues =>
  Object.assign({}, ...offered.map(read => read(...about))) as VariableValues
