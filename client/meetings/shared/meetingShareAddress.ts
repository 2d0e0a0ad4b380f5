import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { type LinkedMeeting, meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'

/** The whole address of a meeting, as people hand it on. */
export function meetingShareAddress(meeting: LinkedMeeting) {
  const link = meetingLinkFromRecord(meeting)
  return link.startsWith('/') ? canonicalAppUrl('meet', link) : link
}
