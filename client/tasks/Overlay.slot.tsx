import { useEffect } from 'react'
import { outgoingComments } from '#client/tasks/activity/outgoingComments.ts'
import { openTaskCreation } from '#client/tasks/shared/openTaskCreation.ts'
import { preloadWhenIdle } from '#client/ui/viewport/preloadWhenIdle.ts'

/** On every page, comments that were left behind are sent, and new tasks can be written at once, also without a connection. */
export default function TaskCompanion() {
  useEffect(() => outgoingComments.deliverAll(), [])
  useEffect(() => preloadWhenIdle(openTaskCreation), [])
  return null
}
