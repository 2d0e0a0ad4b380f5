import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'

/** The whole address of a meeting, as people hand it on. */
export function meetingShareAddress(meeting: Parameters<typeof meetingLinkFromRecord>[0]) {
  const link = meetingLinkFromRecord(meeting)
  return link.startsWith('/') ? canonicalAppUrl('meet', link) : link
}
