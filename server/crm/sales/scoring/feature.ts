import { z } from 'zod'
import { missingConditionInputs } from '#common/automations/model/conditionRules.ts'
import * as functions from '#common/crm/sales/scoring/functions.ts'
import {
  ENGAGEMENT_EVENTS,
  ENGAGEMENT_RANGES,
  MOST_SCORING_CONDITIONS,
  type ScoringCondition,
  type ScoringRule,
} from '#common/crm/sales/scoring/records.ts'
import { propertyFact, SCORING_FIELDS, wayOfProperty, wayOfScoring } from '#common/crm/sales/scoring/scoringFields.ts'
import { on } from '#server/core/access.ts'
import { fieldHidden, wrongInput } from '#server/core/errors.ts'
import { type Changing, feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { offerToDrafts } from '#server/crm/governance/shared/offerToDrafts.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { applyLeadRoute, evaluateLead, readLeadScores } from '#server/crm/sales/scoring/evaluateLead.ts'
import { openSight } from '#server/crm/sales/scoring/openScoring.ts'

const inLine = fewOfEach(3)

const whole = ([least, most]: readonly [number, number]) => z.int().min(least).max(most)
const condition = z.object({
  id,
  field: z
    .string()
    .max(200)
    .meta({ examples: ['customer.kind'] }),
  op: z
    .string()
    .max(50)
    .meta({ examples: ['is'] }),
  value: z.union([z.string().max(500), z.number(), z.null()]).optional(),
  points: whole(ENGAGEMENT_RANGES.points),
})
const weight = z.object({
  event: z.enum(ENGAGEMENT_EVENTS),
  points: whole(ENGAGEMENT_RANGES.points),
  halfLifeDays: whole(ENGAGEMENT_RANGES.halfLifeDays),
  windowDays: whole(ENGAGEMENT_RANGES.windowDays),
  maxEvents: whole(ENGAGEMENT_RANGES.maxEvents),
})

/** Refuses a condition that no lead could ever meet. */
async function checkConditions(conditions: readonly ScoringCondition[], c: Changing) {
  const own = await listOwnFields(c)
  for (const { field, op, value } of conditions) {
    const property = own.find(each => propertyFact(each) === field)
    const way = property ? wayOfProperty(property) : SCORING_FIELDS.includes(field) ? wayOfScoring(field) : undefined
    if (!way?.operators.includes(op)) throw wrongInput(`No rule can ask this: ${field} ${op}`)
    if (missingConditionInputs({ field, op, value }).length) throw wrongInput(`This is compared with nothing: ${field}`)
  }
  if (new Set(conditions.map(each => each.id)).size < conditions.length) throw wrongInput('Two conditions have one id.')
}

/** What leads are worth, and who should have them. */
export default feature(functions, f => {
  const rules = definition(f, 'CrmScoringRule', {
    fields: {
      labelFa: z.string().trim().max(200).optional(),
      conditions: z.array(condition).min(1).max(MOST_SCORING_CONDITIONS),
      engagement: z.array(weight).max(ENGAGEMENT_EVENTS.length),
      routeFromTerritory: z.boolean(),
    },
    async check({ labelFa, conditions = [], engagement = [], routeFromTerritory = false }, c) {
      const rule: ScoringRule = { labelFa, conditions, engagement, routeFromTerritory }
      const sees = await openSight(c)
      if (!sees(rule)) throw fieldHidden()
      await checkConditions(conditions, c)
      return rule
    },
    hasFixedKey: true,
    versions: true,
    hasCurrent: true,
  })
  f.function('saveScoringRule', rules.saving, rules.save)
  offerToDrafts('SCORING', {
    input: rules.saving.input,
    save: rules.save,
    read: ({ id }, c) => c.list('CrmScoringRule', { query: { id: id ?? '' } }),
  })

  const edits = on('CrmRecord', 'record_id', 'EDIT')
  f.function(
    'evaluateLead',
    { input: { record_id: id, revision, definition_id: id }, access: edits, once: 'SCORING_EVALUATION' },
    evaluateLead,
  )
  f.function(
    'readLeadScores',
    { input: { record_id: id, after: z.string().max(1000).nullish() }, access: on('CrmRecord', 'record_id', 'VIEW') },
    (input, c) => inLine(c.caller.account, () => readLeadScores(input, c)),
  )
  f.function(
    'applyLeadRoute',
    {
      input: {
        record_id: id,
        revision,
        evaluation_id: id,
        reviewed: z.literal(true),
      },
      access: on('CrmRecord', 'record_id', 'MANAGE'),
      once: 'SCORING_ROUTE',
    },
    applyLeadRoute,
  )
})
