import type { RecordOf } from '#common/core/records.ts'
import { type FormAnswers, isFormFieldAnswerEmpty } from '#common/forms/answers.ts'
import { type FormElement, type FormSchema, formSchemaElements, isLayoutField } from '#common/forms/schema.ts'
import { visibleFormFields } from '#common/forms/visibleFormFields.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPeople as findStandings } from '#server/core/reach/people.ts'
import { openClearances } from '#server/forms/workflow/office.ts'
import { findStandIn, opensForms } from '#server/forms/workflow/standIn.ts'
import { settleWithdrawn, tellAssignee } from '#server/forms/workflow/tell.ts'

type Response = RecordOf<'FormResponse'>

/** What the form gives to others to fill in or sign, as far as people see it and nobody has done so. */
export const findOwed = (schema: FormSchema, answers: FormAnswers) =>
  visibleFormFields(schema, answers).filter(
    ({ id, type, assigneeEmail }) => assigneeEmail && !isLayoutField(type) && isFormFieldAnswerEmpty(answers[id], type),
  )

/** Those of these people, by their addresses, who open forms here and are cleared for the letter. */
export async function findPresent(c: Changing, emails: string[], { correspondence }: Pick<Response, 'correspondence'>) {
  const people = emails.length ? await findPeople(c.queries, emails) : []
  const ids = people.map(({ id }) => id)
  const standings = emails.length ? await findStandings(c.queries, ids, c.caller.workspace) : []
  const isCleared = correspondence ? await openClearances(c) : () => true
  return new Map(
    people.flatMap((person, at) =>
      opensForms(standings[at]) && isCleared(person.email, correspondence?.classification)
        ? [[person.email, person]]
        : [],
    ),
  )
}

/** Gives these fields to whom the form names. They hear of it once they can read the response. */
export async function giveFields(
  c: Changing,
  { id: response_id, form_id, correspondence }: Response,
  { created_by }: Pick<RecordOf<'Form'>, 'created_by'>,
  owed: FormElement[],
  present: Awaited<ReturnType<typeof findPresent>>,
) {
  const assignments = []
  for (const { id: field_id, type, label: field_label, assigneeEmail } of owed) {
    // Who is not there, or not cleared for the letter, leaves their field to whoever looks after the form.
    const person =
      present.get(assigneeEmail!) ??
      (await findPeople(c.queries, [await findStandIn(c, created_by, { correspondence })]))[0]!
    assignments.push(
      await c.asSystem.create('FormAssignment', {
        form_id,
        response_id,
        assignment_type: type === 'SIGNATURE' ? 'SIGNATURE' : 'FIELD',
        status: 'PENDING',
        assignee_email: person.email,
        assignee_name: person.full_name,
        field_id,
        field_label,
      }),
    )
  }
  return assignments
}

/**
 * Answers have changed: nobody is asked any more for what is hidden by them, or was filled in by somebody else (`answered`), and others are for
 * what they show. Answers how to tell these, which comes after they can read the response. Nothing: all stays as it was.
 */
export async function followFields(
  c: Changing,
  response: Response,
  schema: FormSchema,
  answers: FormAnswers,
  answered: readonly string[] = [],
) {
  const before = new Set(visibleFormFields(schema, response.submitted_data))
  const now = new Set(visibleFormFields(schema, answers))
  const isDone = ({ id, type }: FormElement) => answered.includes(id) && !isFormFieldAnswerEmpty(answers[id], type)
  const over = formSchemaElements(schema).flatMap(element => (!now.has(element) || isDone(element) ? element.id : []))
  const shown = findOwed(schema, answers).filter(element => !before.has(element))
  if (!over.length && !shown.length) return
  const query = { response_id: response.id }
  const assignments = await c.asSystem.list('FormAssignment', { query, limit: 100_000 })
  for (const { id, field_id = '', status, assignee_email } of assignments) {
    if (status !== 'PENDING' || !over.includes(field_id)) continue
    await c.asSystem.remove('FormAssignment', id)
    await settleWithdrawn(c, assignee_email, id)
  }
  const owed = shown.filter(({ id }) => !assignments.some(({ field_id }) => field_id === id))
  const emails = owed.map(({ assigneeEmail }) => assigneeEmail!)
  const form = await c.asSystem.get('Form', response.form_id)
  const given = await giveFields(c, response, form, owed, await findPresent(c, emails, response))
  return async () => {
    for (const assignment of given) await tellAssignee(c, assignment)
  }
}
