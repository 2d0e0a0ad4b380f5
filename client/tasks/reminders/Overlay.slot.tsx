import { Suspense } from 'react'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { openReminder, useOpenedReminder } from '#client/tasks/shared/openReminder.ts'

const ReminderDialog = lazyPage(() => import('#client/tasks/shared/ReminderDialog.tsx'), 'ReminderDialog')
const close = () => openReminder(null)

/** The dialog of reminders shows over every page. */
export default function ReminderOverlay() {
  const opened = useOpenedReminder()
  return (
    opened && (
      <Suspense>
        <ReminderDialog {...opened} onClose={close} />
      </Suspense>
    )
  )
}
