import type { InputOf } from '#common/core/functions.ts'
import { isRecord } from '#common/core/isRecord.ts'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { type FormAnswers } from '#common/forms/answers.ts'
import { type FormSchema, formSchemaElements, takesFiles } from '#common/forms/schema.ts'
import type {
  PublicForm,
  SentResponse,
  submitFormResponsePublic as SubmitFormResponsePublic,
} from '#common/forms/submissions/functions.ts'
import { QUOTE } from '#common/inbox/quotes.ts'
import { seriesIdsOf } from '#common/office/registration.ts'
import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import { findNamed, nameLink } from '#server/core/accounts/links.ts'
import { findSession } from '#server/core/accounts/sessions.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { addressOf, findSent } from '#server/core/files/files.ts'
import { findVisitor, grantFiles } from '#server/core/files/visitors.ts'
import { outside } from '#server/core/reach/callers.ts'
import { isSuspended } from '#server/core/reach/suspension.ts'
import { answersRefused, formNeedsAccount } from '#server/forms/errors.ts'
import { checkAtWork } from '#server/forms/shared/restingForms.ts'
import { storeResponse } from '#server/forms/submissions/submitFormResponse.ts'
import { withoutMembers } from '#server/forms/submissions/withoutMembers.ts'
import { textIn } from '#server/forms/workflow/copy.ts'
import { withOpenSeries } from '#server/forms/workflow/officialNumbers.ts'
import { standIn, storeFor } from '#server/forms/workflow/standIn.ts'
import { callerName, responseAddress, tell } from '#server/forms/workflow/tell.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

/** What the id of a form is for by which people without an account find its workspace. */
const purpose = 'public-form'

export const openToAnyone = (
  { queries }: Pick<Changing, 'queries'>,
  { form_id, workspace_id }: Pick<RecordOf<'FormVersion'>, 'form_id' | 'workspace_id'>,
) => nameLink(queries, purpose, workspace_id!, form_id)

/** Whatever is wrong with a form that isn't open, the answer is the same. */
async function findPublicForm(formId: string, c: Reading) {
  const workspace = await findNamed(c.queries, purpose, formId)
  if (!workspace || (await isSuspended(c.queries, workspace))) throw notFound()
  const inside = c.systemIn(workspace)
  const [form] = await inside.list('Form', { query: { id: formId }, limit: 1 })
  if (!form?.is_public || form.is_archived || !form.current_version_id) throw notFound()
  await checkAtWork(c.queries, workspace, formId)
  const current = await inside.get('FormVersion', form.current_version_id)
  const mustSignIn =
    current.schema_json.settings.requireLogin || (await readSharingRules(c, workspace)).account_authenticated_forms
  return { workspace, form, current, person: mustSignIn ? await findPerson(c) : undefined }
}

async function findPerson({ queries, origin }: Pick<Reading, 'queries' | 'origin'>) {
  const person = await findSession(queries, origin.token).catch(() => {
    throw formNeedsAccount()
  })
  return outside(person.account, person.email)
}

/** What visitors fill in: nothing that cannot be given to them. */
export const forVisitors = (schema: FormSchema) =>
  withoutMembers({
    ...schema,
    pages: schema.pages.map(page => ({
      ...page,
      elements: page.elements.filter(
        ({ type, registration }) =>
          (type !== 'REGISTRATION_NUMBER' || seriesIdsOf(registration).length > 0) &&
          (type !== 'FILE' || takesFiles(schema)),
      ),
    })),
  })

export async function getPublicForm({ formId }: { formId: string }, c: Reading): Promise<PublicForm> {
  const { workspace, form, current } = await findPublicForm(formId, c)
  const schema_json = await withOpenSeries(standIn(c, workspace), current.schema_json)
  return {
    form: { id: form.id, name: form.name },
    version: { id: current.id, schema_json: forVisitors(schema_json) },
  }
}

export async function grantFormFiles({ formId }: { formId: string }, c: Changing) {
  const { current } = await findPublicForm(formId, c)
  if (!takesFiles(current.schema_json)) throw notFound()
  return { upload_grant: await grantFiles(c.queries, formId) }
}

export async function submitFormResponsePublic(
  { formId, versionId, answers, upload_grant }: InputOf<typeof SubmitFormResponsePublic>,
  c: Changing,
): Promise<SentResponse> {
  const { workspace, form, current, person } = await findPublicForm(formId, c)
  const own = person ? c.as({ ...person, workspace }) : c
  // Without a grant there are no files, and one that has expired opens none.
  const visitor = upload_grant && (await findVisitor(c.queries, upload_grant).catch(() => ''))
  const inside = standIn(own, workspace)
  const query = { id: versionId, form_id: formId }
  const [version] =
    versionId === current.id ? [current] : await inside.asSystem.list('FormVersion', { query, limit: 1 })
  if (!version) throw notFound()
  const schema = forVisitors(version.schema_json)
  const sender = { name: person ? await callerName(own) : '', email: person?.email ?? '' }
  const sent = await storeResponse(storeFor(own, workspace, visitor || undefined), {
    form,
    version,
    schema,
    answers: { ...onlyOutsiders(schema, answers), ...(await readFiles(c, schema, answers, visitor)) },
    sender,
  })
  await tellOfVisitor(inside, sent.id, form, sender.name)
  return sent
}

/** Nobody in the workspace waits for what comes from outside: whoever looks after the form hears of it. */
async function tellOfVisitor(c: Changing, response_id: string, { id: form_id, name }: RecordOf<'Form'>, who: string) {
  const { manager_email, excerpt } = await c.asSystem.get('FormResponse', response_id)
  await tell(c, [manager_email], {
    type: 'FORM_RESPONSE',
    title: name,
    message: inEachLanguage(language => {
      const t = textIn(language)
      return joinFacts([t('{0} has filled in this form', who || t('Anonymous respondent')), excerpt && QUOTE])
    }),
    quoted: excerpt ? { entity: 'FormResponse', id: response_id } : undefined,
    url: responseAddress(response_id),
    group: `FormResponse ${form_id}`,
    metadata: { form_id, response_id },
  })
}

/** Outsiders name people from outside alone. */
export const onlyOutsiders = (schema: FormSchema, answers: FormAnswers): FormAnswers => ({
  ...answers,
  ...Object.fromEntries(
    formSchemaElements(schema).flatMap(({ id, type }) => {
      const people = answers[id]
      return type === 'PEOPLE' && Array.isArray(people)
        ? [[id, people.filter(person => isRecord(person) && person.external === true)]]
        : []
    }),
  ),
})

/** They name files that they have just sent, and nothing else: what stands there of a file says the server. */
async function readFiles({ queries }: Changing, schema: FormSchema, answers: FormAnswers, visitor = '') {
  const read: FormAnswers = {}
  for (const { id, type, label } of formSchemaElements(schema)) {
    const given = answers[id]
    if (type !== 'FILE' || !Array.isArray(given) || !given.length) continue
    const named = given.map((file): Record<string, unknown> => (isRecord(file) ? file : {}))
    const files = await findSent(
      queries,
      visitor,
      named.map(file => String(file.file_url)),
    )
    read[id] = files.map((file, at) => {
      if (!file) throw answersRefused(label)
      const { key, name, type, size } = file
      return { ...named[at], id: key, file_url: addressOf(key), file_name: name, file_type: type, size }
    })
  }
  return read
}
