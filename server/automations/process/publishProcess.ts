import { buildProcessActions, buildProcessFormSchema } from '#common/automations/process/buildProcess.ts'
import type { publishProcess as declared } from '#common/automations/process/functions.ts'
import { NEW_LIST } from '#common/automations/process/processPlan.ts'
import { validateProcessPlan } from '#common/automations/process/validateProcessPlan.ts'
import type { AnswerOf, InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { createRule } from '#server/automations/rules/saveRule.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { makeForm } from '#server/forms/shared/makeForm.ts'

type Input = InputOf<typeof declared>

/** Finds the lists that a process names, and makes those that it does not have yet, each once. */
function openLists({ plan, formSpaceId, formListName, taskListName }: Input, c: Changing) {
  const made: RecordOf<'List'>[] = []
  const create = async (name: string, list_type: 'form' | 'list') => {
    if (!formSpaceId) throw wrongInput('Choose a space for the new list')
    const list = await c.create('List', { name: name.trim() || plan.title, space_id: formSpaceId, list_type })
    made.push(list)
    return list.id
  }
  let ofTasks: Promise<string> | undefined
  return {
    made,
    forForms: (id: string) => (id === NEW_LIST ? create(formListName ?? '', 'form') : id),
    async forTasks(id: string) {
      if (id === NEW_LIST) return (ofTasks ??= create(taskListName ?? '', 'list'))
      return (await c.get('List', id)).id
    },
  }
}

export async function publishProcess(input: Input, c: Changing): Promise<AnswerOf<typeof declared>> {
  const { plan } = input
  const problem = validateProcessPlan(plan, true)
  if (problem) throw wrongInput(problem)

  const lists = openLists(input, c)
  const target_list_id = await lists.forForms(input.formListId)
  const first = await makeForm(c, { target_list_id, schema_json: buildProcessFormSchema(plan) })
  const forms = [first]
  const formIds = new Map<number, string>()
  const steps = [...plan.steps]
  for (const [at, step] of steps.entries()) {
    if (step.kind === 'task') steps[at] = { ...step, listId: await lists.forTasks(step.listId!) }
    if (step.kind !== 'form') continue
    const form = await makeForm(c, { target_list_id, schema_json: buildProcessFormSchema(plan, step) })
    forms.push(form)
    formIds.set(at, form.id)
  }

  const rule = await createRule(
    {
      name: plan.title,
      scope_type: 'FORM',
      scope_id: first.id,
      run_as_user_email: c.caller.email,
      trigger_json: { eventType: 'form.submitted', filtersJson: { formId: first.id, formLabel: first.name } },
      conditions_json: null,
      actions_json: buildProcessActions({ steps }, formIds),
      is_active: true,
    },
    c,
    { process_form_id: first.id, process_language: plan.language ?? null },
  )
  return { rule, forms, lists: lists.made }
}
