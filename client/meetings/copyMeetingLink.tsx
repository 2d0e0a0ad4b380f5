import { textIn } from '#client/meetings/copy.ts'
import { meetingShareAddress } from '#client/meetings/meetingShareAddress.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Puts the link of a meeting on the clipboard. Answers whether it is there. */
export async function copyMeetingLink(meeting: RecordOf<'Meeting'>, page = document) {
  const t = textIn()
  const link = meetingShareAddress(meeting)
  try {
    await writeClipboardText(link, { navigatorObject: page.defaultView?.navigator, documentObject: page })
    toast({ title: t('Link copied'), description: <bdi dir="ltr">{link}</bdi> })
    return true
  } catch {
    toast({
      variant: 'destructive',
      title: t('Could not copy link'),
      description: t('Select and copy the link from the meeting details.'),
    })
    return false
  }
}
