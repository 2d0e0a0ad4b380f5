import { textIn } from '#client/sharing/copy.ts'
import { askForAccess } from '#client/sharing/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'

/** Asks those who manage an item, and says if that fails. */
export const requestAccess = (request: Parameters<typeof askForAccess>[0], done?: string) =>
  attempt(() => askForAccess(request), {
    done,
    failed: textIn()('The request could not be sent. Check your workspace permissions and try again.'),
  })
