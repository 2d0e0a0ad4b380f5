import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'

type Task = RecordOf<'Task'>

const section = '/WorkspaceSettings?section=importsExports'

async function chooseFile(page: Page, name: string, text: string | Buffer) {
  await page.getByLabel('File to import').setInputFiles({ name, mimeType: '', buffer: Buffer.from(text) })
  await page.getByRole('region', { name }).getByRole('button', { name: 'Import' }).click()
}

/** What people see of all tasks, whichever ids they and their lists have. */
async function readTasks(page: Page) {
  const all = { query: {}, limit: 5000 }
  const lists: RecordOf<'List'>[] = await ask(page, 'ada', '/entities/List/filter', all)
  const tasks: Task[] = await ask(page, 'ada', '/entities/Task/filter', all)
  return tasks
    .map(({ title, status, due_date, assignee_emails, list_id }) =>
      [title, status, due_date, assignee_emails, lists.find(({ id }) => id === list_id)?.name].join(),
    )
    .sort()
}

test('a workspace of 600 tasks comes back from its backup in an empty one, and only once', async () => {
  const ada = await visit(section, { person: 'ada' })
  const rows = Array.from({ length: 600 }, (_, at) => {
    const status = ['To Do', 'In Progress', 'Packed'][at % 3]
    return `${at},Task ${at},${status},bea@example.com,Trip,List ${at % 4},2030-01-${String(10 + (at % 20))}`
  })
  await chooseFile(
    ada,
    'trip.csv',
    ['Task ID,Task Name,Status,Assignees,Space Name,List Name,Due Date', ...rows].join('\n'),
  )
  await ada.getByText('600 tasks added, 0 duplicates skipped, 0 sent for conflict review.').waitFor()
  const [closed]: RecordOf<'List'>[] = await ask(ada, 'ada', '/entities/List/filter', { query: { name: 'List 1' } })
  const denial = { entity_type: 'List', entity_id: closed!.id, access_level: 'DENY' }
  await ask(ada, 'ada', '/entities/EntityAccess', {
    ...denial,
    principal_type: 'USER',
    principal_id: 'bea@example.com',
  })
  const [download] = await Promise.all([
    ada.waitForEvent('download'),
    ada.getByRole('button', { name: 'Export' }).click(),
  ])
  expect(download.suggestedFilename()).toBe('example-workspace-export.json')
  const backup = readFileSync(await download.path())

  const server = await openServer()
  try {
    const page = await visit(section, { person: 'ada' }, server)
    await chooseFile(page, 'backup.json', backup)
    await page.getByText('600 tasks added, 0 duplicates skipped, 0 sent for conflict review.').waitFor()
    // Nobody gets into what was closed to them.
    await page.getByText('until they are shared again: List 1').waitFor()
    const lists: RecordOf<'List'>[] = await ask(page, 'bea', '/entities/List/filter', { sort: 'name' })
    expect(lists.map(({ name }) => name)).toEqual(['List 0', 'List 2', 'List 3'])
    const tasks = await readTasks(page)
    expect(tasks).toHaveLength(600)
    expect(tasks).toEqual(await readTasks(ada))
    await chooseFile(page, 'backup.json', backup)
    await page.getByText('0 tasks added, 600 duplicates skipped, 0 sent for conflict review.').waitFor()
  } finally {
    await server.stop()
  }
})

test('a file that changes a task leaves it alone until somebody chooses the incoming version', async () => {
  const ada = await visit(section, { person: 'ada' })
  const header = 'Task ID,Task Name,Space Name,List Name,Due Date\n'
  await chooseFile(ada, 'boat.csv', `${header}boat-1,Boat,Sea,Fleet,2030-01-01`)
  await ada.getByText('1 tasks added').waitFor()
  await chooseFile(ada, 'boats.csv', `${header}boat-1,Ship,Sea,Fleet,2030-02-02`)
  await ada.getByText('0 tasks added, 0 duplicates skipped, 1 sent for conflict review.').waitFor()

  await ada.getByRole('link', { name: 'Review' }).click()
  await ada.getByRole('heading', { name: 'Boat' }).waitFor()
  await ada.getByText('1 Jan 2030').waitFor()
  await ada.getByText('Ship', { exact: true }).waitFor()
  await ada.getByRole('button', { name: 'Choose incoming' }).first().click()
  await ada.getByRole('button', { name: 'Save choices' }).click()
  await ada.getByRole('heading', { name: 'Ship' }).waitFor()
  const [task]: Task[] = await ask(ada, 'ada', '/entities/Task/filter', { query: { title: 'Ship' } })
  expect(task).toMatchObject({ title: 'Ship', due_date: '2030-01-01' })

  await ada.goto(section)
  await chooseFile(ada, 'sunk.csv', 'Task ID,Deleted\nboat-1,yes')
  await ada.getByText('0 tasks added, 0 duplicates skipped, 1 sent for conflict review.').waitFor()
  await ada.getByRole('link', { name: 'Review' }).click()
  await ada.getByText('An imported file wants to delete this task. Line 2').waitFor()
  await ada.getByRole('button', { name: 'Delete task' }).click()
  await ada.getByText('Nothing to decide').waitFor()
  expect(await ask(ada, 'ada', '/entities/Task/filter', { query: { title: 'Ship' } })).toEqual([])
})

test('a table of people makes accounts, and changes a role only where it names one', async () => {
  const ada = await visit(section, { person: 'ada' })
  const people =
    'Name,E-mail,Role,Status\nCem,cem@example.com\nBea,bea@example.com,Admin\nGil,gil@example.com,Captain\nNobody,nobody\nZoe,zoe@example.com,,DEACTIVATED\n'
  await chooseFile(ada, 'people.csv', people)
  await ada.getByRole('dialog').getByText('The access password is not set yet').waitFor()
  await ada.getByRole('button', { name: 'Close' }).first().click()
  const headers = { authorization: 'Bearer ada' }
  const password = { customPassword: 'Crew-2030' }
  await ada.request.patch('/api/workspaces/workspace/auth', { headers, data: password })
  await ada.reload()

  await chooseFile(ada, 'people.csv', people)
  await ada.getByRole('dialog').getByText('bea@example.com: User → Admin').waitFor()
  await ada.getByRole('button', { name: 'Change roles' }).click()
  await ada.getByText('People added: 1 · Roles changed: 1').waitFor()
  await ada.getByText('Not imported: 2').click()
  await ada.getByText('This is not an email address.').waitFor()
  const readMembers = (): Promise<RecordOf<'WorkspaceMembership'>[]> =>
    ask(ada, 'ada', '/entities/WorkspaceMembership/filter', {})
  const members = await readMembers()
  const roles = Object.fromEntries(members.map(({ user_email, role_id }) => [user_email.split('@')[0], role_id]))
  expect(roles).toEqual({
    ada: 'workspace-admin',
    bea: 'workspace-admin',
    cem: 'workspace-user',
    gil: 'workspace-guest',
  })

  // An older list lets nobody back in, and gives nobody their former role.
  const cem = members.find(({ user_email }) => user_email === 'cem@example.com')!
  const removal = { workspace_id: 'workspace', membership_id: cem.id, action: 'remove' }
  await ask(ada, 'ada', '/functions/manageMembership', removal)
  const before = await readMembers()
  await chooseFile(ada, 'older.csv', 'Name,E-mail,Role\nCem,cem@example.com,Admin\nBea,bea@example.com,User\n')
  await ada.getByRole('dialog').getByText('bea@example.com: Admin → User').waitFor()
  await ada.getByRole('button', { name: 'Leave them as they are' }).click()
  await ada.getByText('People added: 0').waitFor()
  await ada.getByText('Not imported: 1').click()
  await ada.getByText('This person has left the workspace.').waitFor()
  expect(await readMembers()).toEqual(before)
})
