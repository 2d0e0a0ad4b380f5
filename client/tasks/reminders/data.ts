import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { optimisticEntityDelete } from '#client/core/data/optimisticChanges.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { asRequest } from '#client/core/requests/asRequest.ts'
import * as functions from '#common/reminders/functions.ts'

const { createReminder, manageReminder } = callable(functions)
const save = asRequest('REMINDER', createReminder, ({ source_id, title }) => ({ subject: source_id, name: title }))

export async function saveReminder(request: functions.ReminderRequest) {
  const reminder = await save(request)
  const action = request.reminder_id ? 'updated' : 'created'
  publishEntityChange('Reminder', action, reminder, 'confirmed', newClientRequestId('reminder'))
}

export const deleteReminder = (id: string) =>
  optimisticEntityDelete('Reminder', id, {}, () => manageReminder({ action: 'delete', reminder_id: id }))
