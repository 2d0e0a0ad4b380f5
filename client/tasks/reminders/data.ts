import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { optimisticEntityDelete } from '#client/core/data/optimisticChanges.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/reminders/functions.ts'

const { createReminder, manageReminder } = callable(functions)

export async function saveReminder(request: functions.ReminderRequest) {
  const reminder = await createReminder(request)
  const action = request.reminder_id ? 'updated' : 'created'
  publishEntityChange('Reminder', action, reminder, 'confirmed', newClientRequestId('reminder'))
}

export const deleteReminder = (id: string) =>
  optimisticEntityDelete('Reminder', id, {}, () => manageReminder({ action: 'delete', reminder_id: id }))
