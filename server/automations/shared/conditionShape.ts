import { z } from 'zod'
import { type ConditionGroup, type ConditionMember, GROUP_OPERATORS } from '#common/automations/model/rule.ts'

const id = z.string().max(200)
const text = z.string().max(20_000)
export const conditionValue = z.union([text, z.number(), z.boolean(), z.null()])

const condition = z.looseObject({ field: id.min(1), op: id.min(1), value: conditionValue.optional() })
export const conditionGroup: z.ZodType<ConditionGroup> = z.lazy(() =>
  z.object({
    operator: z.enum(GROUP_OPERATORS),
    conditions: z.array(z.union([conditionGroup, condition])).max(100),
  }),
) as never

/** What people send can lie in itself as deep as it likes: whoever reads it later goes only so far. */
const DEEPEST = 50
const depthOf = (value: unknown): number => {
  let depth = 0
  for (let level = [value]; level.length && depth <= DEEPEST; depth++)
    level = level.flatMap(each => (each && typeof each === 'object' ? Object.values(each) : []))
  return depth
}
export const shallow = z.unknown().refine(value => depthOf(value) <= DEEPEST, 'This has too many levels.')

/** Conditions that stand outside of a rule. */
export const conditionMember = shallow.pipe(
  z.union([conditionGroup, condition]),
) as unknown as z.ZodType<ConditionMember>
