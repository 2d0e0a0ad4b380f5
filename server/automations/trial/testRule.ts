import {
  branchActions,
  branchConditions,
  flattenActions,
  flattenConditions,
} from '#common/automations/model/conditionGroups.ts'
import { evaluateConditions, findHidden } from '#common/automations/model/evaluateConditions.ts'
import type { AutomationEvent, EventContext } from '#common/automations/model/event.ts'
import { factsOfEvent } from '#common/automations/model/factsOfEvent.ts'
import type { Budget } from '#common/automations/model/openBudget.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { AutomationTestResult, testAutomationRule, TriedStep } from '#common/automations/trial/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { ANSWER_FACT } from '#common/forms/answerFacts.ts'
import { textIn } from '#server/automations/copy.ts'
import { choosesRunner } from '#server/automations/rules/saveRule.ts'
import { openPeople } from '#server/automations/runner/openPersonOf.ts'
import { readFacts } from '#server/automations/runner/readFacts.ts'
import { readPersonalFacts } from '#server/automations/shared/facts.ts'
import { findStep } from '#server/automations/shared/steps.ts'
import { taskContext } from '#server/automations/shared/taskContext.ts'
import { judgeTried } from '#server/automations/trial/judgeTried.ts'
import { tryStep } from '#server/automations/trial/tryStep.ts'
import type { Reading } from '#server/core/feature.ts'
import { readTimeZone } from '#server/core/jobs/forEachRecord.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

const sayInAll = (text: Parameters<ReturnType<typeof textIn>>[0]) => inEachLanguage(language => textIn(language)(text))

/**
 * Says what a rule would do about a task, or about an event that nobody has caused. It reads what the person may read, and
 * changes nothing. What narrows the event down is taken as met: nobody knows what the task was before.
 */
export async function testRule(
  { rule, sample_task_id, sample_context }: InputOf<typeof testAutomationRule>,
  c: Reading,
  address: string,
): Promise<{ result: AutomationTestResult }> {
  const { email, workspace } = c.caller
  const task = sample_task_id ? await c.get('Task', sample_task_id) : undefined
  const sampleContext: EventContext = task ? taskContext(task) : { ...sample_context, workspace_id: workspace }
  const event: AutomationEvent = {
    type: rule.trigger_json.eventType || 'manual.requested',
    context: sampleContext,
    actor: email,
  }
  const branches = flattenActions(rule.actions_json).map(branchConditions)
  // In a rule that runs the system looks this up. Here it would tell people of what they may not see.
  const within = (person: Reading) => ({ ...person, systemIn: () => person, asSystem: person })
  const read = await readFacts(within(c), workspace, {
    event,
    task: task?.id,
    conditions: [rule.conditions_json, ...branches],
  })
  const me = rule.run_as_user_email || email
  const seenBy = async (person: Reading) =>
    factsOfEvent({ ...read, ...(await readPersonalFacts(event, [rule.conditions_json, ...branches], person)), me })
  const facts = await seenBy(c)
  // Only those who let rules run as others learn what these see.
  const other = me !== email && choosesRunner(c.caller) && (await openPeople(c, workspace)(me))
  const views = [{ person: email, known: facts }, ...(other ? [{ person: me, known: await seenBy(other) }] : [])]
  const unmet = judgeTried(c, budget =>
    views.find(({ known }) => !evaluateConditions(rule.conditions_json, known, budget)),
  )
  if (unmet) {
    const field = findHidden(rule.conditions_json, unmet.known)
    const asksAnswers = flattenConditions(rule.conditions_json).some(({ field }) => field.startsWith(ANSWER_FACT))
    const lacksAnswers = asksAnswers && !sampleContext.response_id
    return {
      result: {
        success: true,
        wouldExecute: false,
        reasons: [
          sayInAll(
            lacksAnswers
              ? 'The conditions ask for answers. Choose a response, or fill in the form once.'
              : 'The conditions are not met.',
          ),
        ],
        ...(field && { unseen: { person: unmet.person, field } }),
        sampleContext,
        actionResults: [],
      },
    }
  }

  const timezone = await readTimeZone(c.queries, workspace)
  const runner = other || c
  const around = { c: within(runner), task, event, now: { timezone, ...clockIn(timezone, new Date()) } }
  /** The steps in their order, with those of the way that each branch would take. */
  const steps = (actions: readonly AutomationAction[], budget: Budget): AutomationAction[] =>
    actions.flatMap(action =>
      action.type === 'branch'
        ? steps(
            branchActions(action, evaluateConditions(branchConditions(action), facts, budget) ? 'then' : 'otherwise'),
            budget,
          )
        : [action],
    )
  const taken = judgeTried(c, budget => steps(rule.actions_json, budget))
  const actionResults: TriedStep[] = []
  for (const action of taken) actionResults.push(await tryStep(action, around, runner, address))
  const isOffered = taken.every(({ type }) => findStep(type))
  return {
    result: {
      success: isOffered && !actionResults.some(({ problem }) => problem),
      wouldExecute: true,
      reasons: isOffered ? [] : [sayInAll('This step does not exist here.')],
      sampleContext,
      actionResults,
    },
  }
}
