import { z } from 'zod'
import { CREATION_SOURCES } from '#common/automations/model/event.ts'
import type { SampleTask } from '#common/automations/trial/functions.ts'
import * as functions from '#common/automations/trial/functions.ts'
import { languages } from '#common/core/text/language.ts'
import { ruleFields } from '#server/automations/rules/ruleShape.ts'
import { previewSamples } from '#server/automations/trial/previewSamples.ts'
import { openRuleWriter } from '#server/automations/trial/suggestRule.ts'
import { testRule } from '#server/automations/trial/testRule.ts'
import { member } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'

const { scope_type, scope_id, run_as_user_email, trigger_json, conditions_json, actions_json } = ruleFields
const rule = z.object({ scope_type, scope_id, run_as_user_email, trigger_json, conditions_json, actions_json })

const text = z.string().max(5000)
const values = z.record(z.string().max(200), z.unknown())
/** Nobody stores it: it only has to be small, and of the right sort where rules count with it. */
const task = z.looseObject({
  title: text.optional(),
  status: text.nullish(),
  priority: text.nullish(),
  task_type: text.nullish(),
  start_date: text.nullish(),
  due_date: text.nullish(),
  created_by: text.nullish(),
  assignee_emails: z.array(text).max(100).optional(),
  followers: z.array(text).max(100).optional(),
  tags: z.array(z.unknown()).max(100).nullish(),
  time_estimate_minutes: z.number().nullish(),
  tracked_time_minutes: z.number().nullish(),
  custom_fields_values: values.optional(),
})
const sample = z.object({
  before: task,
  after: task,
  source: z.enum(CREATION_SOURCES),
  statusMinutes: z.record(z.string().max(200), z.number()),
  closed: z.boolean(),
}) as unknown as z.ZodType<SampleTask>

/** What an event can say about itself, all of it as text. */
const context = z.record(z.string().max(50), z.union([text, z.number()]).nullable())

export default feature(functions, f => {
  f.function(
    'previewSampleTasks',
    {
      input: { rule, samples: z.array(sample).max(10), today: z.string().regex(/^\d{4}-\d\d-\d\d$/) },
      access: member,
    },
    previewSamples,
  )
  f.function(
    'testAutomationRule',
    {
      input: { rule, sample_task_id: z.string().max(200).nullish(), sample_context: context.nullish() },
      access: member,
    },
    (input, c) => testRule(input, c, f.settings.ADDRESS),
  )
  f.function(
    'suggestAutomationRule',
    { input: { text: z.string().trim().min(1).max(2000), language: z.enum(languages) }, access: member },
    openRuleWriter(f.settings),
  )
})
