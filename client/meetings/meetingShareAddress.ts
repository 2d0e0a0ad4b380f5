import { canonicalAppUrl } from '#client/core/navigation/appAddresses.ts'
import { isMeetHost } from '#client/core/navigation/productHosts.ts'
import { type LinkedMeeting, meetingLinkFromRecord } from '#common/meetings/meetingLinkFromRecord.ts'

/** The whole address of a meeting, as people hand it on. */
export function meetingShareAddress(meeting: LinkedMeeting) {
  const link = meetingLinkFromRecord(meeting)
  if (!link.startsWith('/')) return link
  const address = canonicalAppUrl('meet', link)
  // A host of its own needs no more than the code.
  return isMeetHost(new URL(address).hostname) ? address.replace('/m/', '/') : address
}
