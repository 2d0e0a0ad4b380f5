import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

test('a reminder moves with the due date of its task, and one at a fixed time arrives', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  const fields = { title: 'Tent', list_id, due_date: '2030-05-15' }
  await ask(ada, 'ada', '/tasks/tent/edits', taskEdit(fields, 'create'))
  await ada.goto('/TaskPermalink?task_id=tent')
  const task = ada.getByRole('dialog', { name: 'Tent' })
  await task.getByRole('button', { name: 'Set reminder' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Reminder' })
  await dialog.getByText('You will be reminded on 15 May 2030, 08:00.').waitFor()
  await dialog.getByRole('button', { name: 'Save' }).click()
  const reminder = task.getByRole('button', { name: '1 hour before due date' })
  await reminder.waitFor()
  // A further one is another one.
  await task.getByRole('button', { name: 'Set reminder' }).click()
  await dialog.getByText('You will be reminded on 15 May 2030, 09:00.').waitFor()
  await dialog.getByRole('button', { name: 'Cancel' }).click()

  await ask(ada, 'bea', '/tasks/tent/edits', taskEdit({ due_date: '2030-05-20' }))
  await task.getByRole('button', { name: /Due date.*20 May/ }).waitFor()
  await reminder.click()
  await dialog.getByText('You will be reminded on 20 May 2030, 08:00.').waitFor()
  await dialog.getByRole('combobox', { name: 'Remind me' }).click()
  await ada.getByRole('option', { name: '1 week before due date' }).click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await task.getByRole('button', { name: '1 week before due date' }).waitFor()

  // The menu of the task leads to the reminder that it has.
  await ada.goto(`/ListView?list_id=${list_id}`)
  await taskRow(ada, 'Tent').click({ button: 'right', position: { x: 200, y: 10 } })
  await ada.getByRole('menuitem', { name: 'Remind me' }).click()
  await dialog.getByText('You will be reminded on 13 May 2030, 09:00.').waitFor()
  await dialog.getByRole('button', { name: 'Remove' }).click()
  await ada.getByRole('dialog', { name: 'Are you sure' }).getByRole('button', { name: 'Remove' }).click()
  await ada.getByText('Reminder deleted').waitFor()
  expect(await ask(ada, 'ada', '/entities/Reminder/filter', { query: { task_id: 'tent' } })).toEqual([])

  const remind_at = new Date(Date.now() + 2000).toISOString()
  const soon = { task_id: 'tent', source_type: 'task', source_id: 'tent', title: 'Tent', remind_at }
  expect(await ask(ada, 'ada', '/functions/createReminder', soon)).toMatchObject({ data: { status: 'ACTIVE' } })
  await ada.getByRole('button', { name: 'Notifications, 1 unread' }).click()
  await ada.getByRole('link', { name: /Tent.*Task reminder/ }).click()
  await task.waitFor()
})

test('a reminder shows the words of a message for as long as they are there', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { data } = await ask(ada, 'bea', '/functions/createDM', { userId: 'ada@example.com' })
  const words = { channelId: data.channel.id, bodyRich: 'Bring the tent', client_request_id: 'tent' }
  const { message } = (await ask(ada, 'bea', '/functions/sendChatMessage', words)).data
  const remind_at = new Date(Date.now() + 1000).toISOString()
  await ask(ada, 'ada', '/functions/remindOfMessage', { message_id: message.id, remind_at })
  await ada.goto('/Inbox')
  const row = ada.getByRole('link', { name: 'Message reminder' })
  await row.getByText('Bring the tent').waitFor()
  await ask(ada, 'bea', '/functions/deleteChatMessage', { message_id: message.id, delete_scope: 'everyone' })
  await row.getByText('It was deleted, or you may not see it any more.').waitFor()
})
