import { useEffect } from 'react'
import { openTaskField, openTaskMenu } from '#client/tasks/actions/taskQuestions.ts'
import { outgoingComments } from '#client/tasks/activity/outgoingComments.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'

/** With these people write tasks and change them, also without a connection. */
const menus = [
  openTaskCreation,
  openTaskMenu,
  openTaskField,
  { preload: () => import('#client/ui/editors/DayPicker.tsx') },
]

/** On every page, comments that were left behind are sent, and new tasks can be written at once. */
export default function TaskCompanion() {
  useEffect(() => outgoingComments.deliverAll(), [])
  useEffect(() => preloadWhenIdle(menus, { isNeededOffline: true }), [])
  return null
}
