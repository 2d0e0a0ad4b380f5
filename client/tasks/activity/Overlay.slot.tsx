import { useEffect } from 'react'
import { outgoingComments } from '#client/tasks/activity/outgoingComments.ts'

/** On every page, comments that were left behind are sent. */
export default function CommentDelivery() {
  useEffect(() => outgoingComments.deliverAll(), [])
  return null
}
