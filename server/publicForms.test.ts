import { connect } from 'node:net'
import { beforeAll, expect, test } from 'vitest'
import { QUOTE } from '#common/inbox/quotes.ts'
import admin from '#server/admin/feature.ts'
import { countVisitorBytes } from '#server/core/files/visitors.ts'
import { setSuspended } from '#server/core/reach/suspension.ts'
import payments from '#server/crm/payments/feature.ts'
import definitions from '#server/forms/definitions/feature.ts'
import submissions from '#server/forms/submissions/feature.ts'
import workflow from '#server/forms/workflow/feature.ts'
import inbox from '#server/inbox/feature.ts'
import notifications from '#server/notifications/feature.ts'
import office from '#server/office/organization/feature.ts'
import roles from '#server/roles/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'

const features = [workspaces, roles, spaces, tasks, office, notifications, inbox, definitions, submissions, workflow]
const { call, database, door, folder } = await openTestDoor([...features, admin, payments])
const address = await door.listen()
const ask = async (person: string, name: string, input: object, key = '') => {
  const headers = key ? { 'idempotency-key': `request-${key}`, 'x-request-subject': 'charter' } : undefined
  const answer = await call(person, `POST /functions/${name}`, input, headers)
  return typeof answer === 'string' ? answer : answer.data
}
const formId = 'charter'
const look = (person = 'nobody') => ask(person, 'getPublicForm', { formId })
const elements = [
  { id: 'name', type: 'TEXT', label: 'Full name', required: true },
  { id: 'crew', type: 'PEOPLE', label: 'Who comes along' },
  { id: 'pass', type: 'FILE', label: 'Passport' },
  { id: 'sign', type: 'SIGNATURE', label: 'Signature' },
  { id: 'captain', type: 'TEXT', label: 'Captain', required: true, assigneeEmail: 'bea@example.com' },
]
const draft = (settings: object) => ({ title: 'Charter', pages: [{ id: 'page', title: 'Page', elements }], settings })
const publish = (makePublic: boolean) => ask('ada', 'publishForm', { formId, makePublic })

beforeAll(async () => {
  await call('ada', 'POST /entities/List', { id: 'surveys', name: 'Surveys', space_id: 'studio', list_type: 'form' })
  const schema_json = draft({ workflow: { approvers: ['bea@example.com'] } })
  await call('ada', 'POST /entities/Form', { id: formId, name: 'Charter', target_list_id: 'surveys', schema_json })
})

test('only what is open to the public is found, and visitors learn nothing of the team', async () => {
  expect(await look()).toBe('404 NOT_FOUND')
  await publish(false)
  expect(await look()).toBe('404 NOT_FOUND')
  await publish(true)
  await setSuspended(database, 'workspace', true)
  expect(await look()).toBe('404 NOT_FOUND')
  await setSuspended(database, 'workspace', false)
  const { version } = await look()
  expect(version.schema_json.pages[0].elements[4]).toMatchObject({ label: 'Captain', assigned_internally: true })
  expect(JSON.stringify(version)).not.toContain('bea@')
})

test('what a visitor sends is judged again, arrives once, and answers for nobody else', async () => {
  const versionId = (await look()).version.id
  const send = (answers: object, key?: string) =>
    ask('nobody', 'submitFormResponsePublic', { formId, versionId, answers }, key)
  expect(await send({ name: ' ' })).toBe('400 ANSWERS_REFUSED')
  const guest = { firstName: 'Sara', lastName: 'K', email: '', name: 'Sara K', external: true }
  const answers = {
    name: 'Leila',
    captain: 'Leila',
    crew: [{ email: 'gil@example.com' }, guest],
    sign: { type: 'typed', typedName: 'Leila', signedByEmail: 'ada@example.com' },
  }
  const { id } = await send(answers, 'visit')
  expect(await send(answers, 'visit')).toEqual({ id, numbers: [] })
  const rows = await call('ada', 'GET /entities/FormResponse')
  expect(rows).toHaveLength(1)
  expect(rows[0]).toMatchObject({ id, submitted_by: null, submitted_data: { name: 'Leila', crew: [guest] } })
  expect(rows[0].submitted_data).not.toHaveProperty('captain')
  expect(rows[0].submitted_data.sign.signedByEmail).toBe('')
  const quoted = { entity: 'FormResponse', id } // its first words, as they are by then
  await expect
    .poll(() => call('bea', 'GET /entities/InboxItem?type=FORM_APPROVAL'))
    .toMatchObject([{ message: `Your approval is needed · Anonymous respondent · ${QUOTE}`, quoted }])
  await expect
    .poll(() => call('ada', 'GET /entities/InboxItem?type=FORM_RESPONSE'))
    .toMatchObject([{ title: 'Charter', message: `Anonymous respondent has filled in this form · ${QUOTE}`, quoted }])
})

test('some forms ask people to sign in', async () => {
  await call('ada', `PATCH /entities/Form/${formId}`, { schema_json: draft({ requireLogin: true }) })
  await publish(true)
  expect(await look()).toBe('403 FORM_NEEDS_ACCOUNT')
  const { version } = await look('una')
  const sent = { formId, versionId: version.id, answers: { name: 'Una' } }
  expect(await ask('nobody', 'submitFormResponsePublic', sent)).toBe('403 FORM_NEEDS_ACCOUNT')
  const { id } = await ask('una', 'submitFormResponsePublic', sent)
  expect(await call('ada', `GET /entities/FormResponse/${id}`)).toMatchObject({
    submitted_by: 'una@example.com',
    created_by: '', // what was sent can be erased
  })
})

test('somebody outside signs by a link what they have read, until their assignment is taken away', async () => {
  const { version } = await look('una')
  const { id } = await ask('una', 'submitFormResponsePublic', {
    formId,
    versionId: version.id,
    answers: { name: 'Una' },
  })
  const invite = async (email: string) => {
    const input = { responseId: id, field_id: 'sign', email, name: 'Sara K' }
    return (await ask('ada', 'inviteExternalFormSigner', input)).signing_path.split('signToken=')[1]
  }
  const token = await invite('sara@example.com')
  const path = `/forms-office/sign/${token}`
  const read = async () => (await call('nobody', `GET ${path}`)).data
  expect(await read()).toMatchObject({ already_submitted: false, response: { submitted_data: { name: 'Una' } } })
  expect(JSON.stringify(await read())).not.toContain('bea@')
  const answer = { type: 'typed', typedName: 'Sara' }
  const sign = (reviewed_revision: number) => call('nobody', `POST ${path}`, { reviewed_revision, answer })
  expect(await sign(7)).toBe('409 RESPONSE_REVISED')
  expect(await sign(1)).toEqual({})
  expect(await sign(2)).toBe('409 FORM_WORK_DONE')
  const signed = { typedName: 'Sara', signedByName: 'Sara K', signedByEmail: 'sara@example.com' }
  expect(await read()).toMatchObject({ already_submitted: true, response: { submitted_data: { sign: signed } } })
  expect(await call('nobody', `GET /forms-office/sign/${token}x`)).toBe('404 LINK_EXPIRED')
})

test('whoever has signed by a link reads nothing that colleagues add afterwards', async () => {
  const { version } = await look('una')
  const sent = { formId, versionId: version.id, answers: { name: 'Una' } }
  const { id: responseId } = await ask('una', 'submitFormResponsePublic', sent)
  const letter = {
    kind: 'LETTER',
    direction: 'INTERNAL',
    priority: 'NORMAL',
    classification: 'NORMAL',
    relation: 'NONE',
    subject: 'Charter',
    sender: '',
    recipient: '',
    document_date: '',
    external_reference: '',
    related_reference: '',
    archive_code: '',
  }
  const revise = (subject: string, expected_revision: number) => {
    const correspondence = { ...letter, subject }
    const revision = { responseId, expected_revision, reason: 'Subject', answers: {}, correspondence }
    return ask('ada', 'reviseFormResponse', revision)
  }
  const fill = async (field_id: string, answer: unknown) => {
    const { field_assignments } = await ask('ada', 'getFormResponse', { responseId })
    const { id: assignmentId } = field_assignments.find((each: { field_id: string }) => each.field_id === field_id)
    return ask('bea', 'completeFormField', { assignmentId, answer, reviewed_revision: 0 })
  }
  await revise('Charter', 1)
  await ask('ada', 'assignFormResponseField', { responseId, fieldId: 'pass', assigneeEmail: 'bea@example.com' })
  await fill('captain', 'Bea')
  const signer = { responseId, field_id: 'sign', email: 'sara@example.com', name: 'Sara K' }
  const path = `/forms-office/sign/${(await ask('ada', 'inviteExternalFormSigner', signer)).signing_path.split('signToken=')[1]}`
  const read = async () => (await call('nobody', `GET ${path}`)).data.response
  const before = await read()
  await call('nobody', `POST ${path}`, { reviewed_revision: 3, answer: { type: 'typed', typedName: 'Sara' } })

  const form = new FormData()
  form.set('purpose', 'form_answer')
  form.set('file', new Blob(['Too risky']), 'note.txt')
  const upload = { method: 'POST', body: form, headers: { authorization: 'Bearer bea', 'x-workspace-id': 'workspace' } }
  const { file_url } = await (await fetch(`${address}/api/uploads`, upload)).json()
  expect(await fill('pass', [{ file_url, file_name: 'note.txt' }])).toEqual({ id: responseId })
  await revise('Troublesome customer', 4)

  const { submitted_data, correspondence } = await read()
  expect(submitted_data).toEqual({ ...before.submitted_data, sign: expect.objectContaining({ typedName: 'Sara' }) })
  expect(correspondence).toEqual(before.correspondence)
  expect(await call('nobody', `GET ${path}/files/${/[0-9a-f]{64}/.exec(file_url)![0]}`)).toBe('404 NOT_FOUND')
})

test('visitors send files with their answers, which open for readers of the response and whoever signs it', async () => {
  await call('ada', `PATCH /entities/Form/${formId}`, { schema_json: draft({}) })
  await publish(true)
  const versionId = (await look()).version.id
  const upload = async (upload_grant: string, purpose = 'visitor_file') => {
    const body = new FormData()
    body.set('purpose', purpose)
    body.set('file', new Blob(['Leila Karimi']), 'pass.txt')
    const headers = { 'x-upload-grant': upload_grant }
    return (await fetch(`${address}/api/uploads`, { method: 'POST', body, headers })).json()
  }
  const grant = async () => (await ask('nobody', 'grantFormFiles', { formId })).upload_grant
  const [upload_grant, other] = [await grant(), await grant()]
  expect(await upload('guessed')).toMatchObject({ code: 'LINK_EXPIRED' })
  expect(await upload(upload_grant, 'call_recording')).toMatchObject({ code: 'WRONG_INPUT' })
  // However many grants they take, what comes for a form or from an address has an end.
  const count = (bytes: number) => countVisitorBytes(database, `visitor 1 ${formId}`, '127.0.0.1', bytes)
  await count(2 ** 30)
  expect(await upload(upload_grant)).toMatchObject({ code: 'TOO_MANY_FILES' })
  // What is only announced takes no room from others, also as long as its connection stays open.
  const rest = 100_000_100
  await count(-rest)
  const part = (name: string) => `--b\r\ncontent-disposition: form-data; name="${name}"`
  const begun = `${part('purpose')}\r\n\r\nvisitor_file\r\n${part('file')}; filename="x"\r\n\r\nPhoto`
  const announced = ['content-type: multipart/form-data; boundary=b', 'content-length: 100000000']
  const head = ['POST /api/uploads HTTP/1.1', 'host: x', `x-upload-grant: ${upload_grant}`, ...announced]
  const socket = connect(Number(new URL(address).port), '127.0.0.1')
  socket.write([...head, '', begun].join('\r\n'))
  const countedBeside = (bytes: number) => () =>
    database.query('select from visitor_bytes where bytes > $1', [2 ** 30 - rest + bytes])
  await expect.poll(countedBeside(0)).toHaveLength(2)
  const { file_url } = await upload(upload_grant)
  expect(file_url).toBeTruthy()
  socket.destroy()
  await expect.poll(countedBeside(1000)).toEqual([])
  await count(rest - 2 ** 30)

  const send = (more: object, url = file_url) => {
    const answers = { name: 'Leila', pass: [{ file_url: url, file_name: 'virus.exe' }] }
    return ask('nobody', 'submitFormResponsePublic', { formId, versionId, answers, ...more })
  }
  expect(await send({})).toBe('400 ANSWERS_REFUSED')
  expect(await send({ upload_grant: other })).toBe('400 ANSWERS_REFUSED')
  expect(await send({ upload_grant }, 'https://example.com/pass')).toBe('400 ANSWERS_REFUSED')
  const { id } = await send({ upload_grant })
  const { submitted_data } = await call('ada', `GET /entities/FormResponse/${id}`)
  expect(submitted_data.pass).toMatchObject([{ file_url, file_name: 'pass.txt' }])
  const read = (url: string, headers = {}) => fetch(address + url, { headers }).then(answer => answer.text())
  expect(await read(file_url, { authorization: 'Bearer ada' })).toBe('Leila Karimi')

  const signer = { responseId: id, field_id: 'sign', email: 'sara@example.com', name: 'Sara K' }
  const { signing_path } = await ask('ada', 'inviteExternalFormSigner', signer)
  const { data } = await call('nobody', `GET /forms-office/sign/${signing_path.split('signToken=')[1]}`)
  const [{ file_url: opened }] = data.response.submitted_data.pass
  expect(await read(opened)).toBe('Leila Karimi')
  expect(await read(opened.replace(/.$/, (last: string) => (last === '0' ? '1' : '0')))).toContain('NOT_FOUND')

  await call('ada', `PATCH /entities/Form/${formId}`, { schema_json: draft({ allowFileUploads: false }) })
  await publish(true)
  expect(JSON.stringify(await look())).not.toContain('FILE')
  expect(await ask('nobody', 'grantFormFiles', { formId })).toBe('404 NOT_FOUND')
})

test('people outside are asked by a link to sign again, and it is known before whose signature nobody can ask for', async () => {
  const sign = { type: 'typed', typedName: 'Una U' }
  const send = async (person: string, settings: object) => {
    await call('ada', `PATCH /entities/Form/${formId}`, { schema_json: draft(settings) })
    await publish(true)
    const { id: versionId } = (await look(person)).version
    const { id } = await ask(person, 'submitFormResponsePublic', { formId, versionId, answers: { name: 'Una', sign } })
    return id as string
  }
  const revise = (responseId: string, name: string, expected_revision = 1) =>
    ask('ada', 'reviseFormResponse', { responseId, expected_revision, reason: 'Typo', answers: { name } })
  const open = (responseId: string) => ask('ada', 'getFormResponse', { responseId })

  const known = await send('una', { requireLogin: true })
  expect((await open(known)).access.final_signature_ids).toEqual([])
  for (const [revision, name] of ['Una Ü', 'Una Unal'].entries()) {
    await revise(known, name, revision + 1)
    const { token } = await readMail(folder, 'una@example.com')
    const path = `/forms-office/sign/${token}`
    expect(await call('nobody', `GET ${path}`)).toMatchObject({
      data: { response: { submitted_data: { name } }, already_submitted: false },
    })
    await call('nobody', `POST ${path}`, { reviewed_revision: revision + 2, answer: sign })
  }
  expect((await open(known)).response.submitted_data.sign).toMatchObject({ signedByEmail: 'una@example.com' })

  const visitor = await send('nobody', {})
  expect((await open(visitor)).access.final_signature_ids).toEqual(['sign'])
  await revise(visitor, 'Una Ü')
  const { revisions, field_assignments } = await open(visitor)
  expect(revisions).toMatchObject([{ invalidated_signature_fields: ['sign'], lost_signature_fields: ['sign'] }])
  expect(field_assignments.map((each: { field_id: string }) => each.field_id)).toEqual(['captain'])
})
