import { expect, test } from 'vitest'
import settings from '#server/admin/feature.ts'
import { updateAccount } from '#server/core/accounts/accounts.ts'
import inbox from '#server/inbox/feature.ts'
import notifications from '#server/notifications/feature.ts'
import { notify } from '#server/notifications/shared/notify.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { readMail } from '#tests/mails.ts'
import { startMailServer } from '#tests/mailServer.ts'
import { readWhole } from '#tests/people.ts'

const { call, database, door, folder, endWaits, findStarted } = await openTestDoor(
  [settings, inbox, notifications, workspaces],
  {
    MAIL_HOSTS: '127.0.0.1',
  },
)
const workspace_id = 'workspace'
/** As if the minutes were over for which mails gather. */
async function endGathering() {
  await expect.poll(() => findStarted('gatherMail')).not.toEqual([])
  await endWaits('gatherMail')
}

test('a workspace writes about its work through a mail server of its own, whose password nobody reads', async () => {
  const { lines, SMTP_URL } = await startMailServer()
  const { port } = new URL(SMTP_URL)
  const config = {
    workspace_id,
    sender_name: 'Linden',
    sender_address: 'team@linden.example',
    smtp_host: '127.0.0.1',
    smtp_port: port,
    smtp_user: 'linden',
  }
  const save = (change = {}, person = 'ada') =>
    call(person, 'POST /functions/saveEmailIntegration', { ...config, ...change })
  const secret = 'Only-for-the-post-office'
  expect(await save({ smtp_password: secret }, 'bea')).toBe('403 FORBIDDEN')
  expect(await save()).toBe('400 WRONG_INPUT')
  expect(await save({ smtp_host: 'localhost', smtp_password: secret })).toBe('409 MAIL_SERVER_REFUSED')
  expect(await save({ smtp_port: '1', smtp_password: secret })).toBe('409 MAIL_SERVER_SILENT') // whatever the system says of it
  expect(await save({ smtp_password: secret })).toMatchObject({ data: { status: 'connected', smtp_port: port } })
  expect(await save({ sender_name: 'Linden & Co' })).toMatchObject({ data: { sender_name: 'Linden & Co' } })
  expect(await save({ smtp_user: 'somebody' })).toBe('400 WRONG_INPUT') // the password was for another
  expect(await readWhole(database)).not.toContain(secret)

  lines.length = 0
  const test = await call('ada', 'POST /functions/sendTestEmail', { workspace_id })
  expect(test).toEqual({ data: { recipient: 'ada@example.com' } })
  expect(lines).toContain('From: "Linden & Co" <team@linden.example>')

  await updateAccount(database, 'bea', { email_verified: true })
  // The platform has no mail server here. Whom that of their workspace reaches can turn its mails on, and try them.
  const isReached = async (person: string) =>
    (await call(person, 'GET /notifications/settings')).providers.email.configured
  expect([await isReached('bea'), await isReached('gil'), await isReached('una')]).toEqual([true, false, false])
  expect(await call('bea', 'POST /notifications/test', { channel: 'email' })).toEqual({ ok: true })
  expect(lines).toContain('Subject: A test from Ririda')

  const tell = (event: 'assignments' | 'security', title: string) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.start(notify, {
        to: ['bea'],
        event,
        type: 'TASK_ASSIGNED',
        title,
        message: '',
        url: '/',
        workspace: workspace_id,
      }),
    )
  await tell('assignments', 'A task for you')
  await endGathering()
  await expect.poll(() => lines).toContain('Subject: A task for you')
  await tell('security', 'Somebody has signed in')
  expect((await readMail(folder, 'bea@example.com')).text).toContain('Somebody has signed in')

  // Once it refuses the password, the owner reads that, and mails come from the platform until somebody has mended it.
  const shut = await startMailServer({ EHLO: '250 AUTH PLAIN', AUTH: '535 Who are you?' })
  const { port: other } = new URL(shut.SMTP_URL)
  const [{ id }] = await call('ada', 'GET /entities/WorkspaceEmailConfig')
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c.systemIn(workspace_id).update('WorkspaceEmailConfig', id, { smtp_port: other }),
  )
  for (const title of ['A second task', 'A third task']) {
    await tell('assignments', title)
    await endGathering()
    expect((await readMail(folder, 'bea@example.com')).text).toContain(title)
  }
  expect(shut.lines.filter(line => line.startsWith('AUTH'))).toHaveLength(1)
  const hear = () => call('ada', 'POST /entities/InboxItem/filter', { query: { type: 'NOTICES_REFUSED' } })
  await expect.poll(hear).toHaveLength(1)
  expect(await call('ada', 'GET /entities/WorkspaceEmailConfig')).toMatchObject([{ refused_at: expect.any(String) }])
  expect(await save({ smtp_password: secret })).toMatchObject({ data: { refused_at: null } })
  await expect.poll(hear).toMatchObject([{ status: 'READ' }])

  await save({ smtp_host: '', smtp_user: '' })
  expect(await call('ada', 'POST /functions/sendTestEmail', { workspace_id })).toBe('409 NO_MAIL_SERVER')
})
