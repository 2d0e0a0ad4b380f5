import { useCallback } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/email/actions/copy.ts'
import { changeOnServer, findPlaced } from '#client/email/actions/data.ts'
import { moveMails } from '#client/email/actions/moveMails.tsx'
import { openBulkServerActions, openRemoteAction } from '#client/email/actions/openServerActions.ts'
import type { ServerActionRequest } from '#client/email/shared/list/serverActions.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { folderActionDestination, type MessageFolderAction } from '#common/email/actions/folderActions.ts'
import { MAILS_AT_ONCE } from '#common/email/mailbox/records.ts'

/** So many go without a question. More are not overlooked as quickly, and others miss them too. */
const MOST_AT_ONCE = 10

/** Does what people ask for with mails on their server. It happens at once, unless there is something to choose or to review. */
export function useServerActions(connectionId: string) {
  const t = useText()
  const { records } = useRecords('MailFolder', { sort: 'path', limit: 1000 })
  return useCallback(
    ({ action, items }: ServerActionRequest) => {
      const mails = findPlaced({ items })
      const what = action.slice('SERVER:'.length)
      if (what === 'READ' || what === 'UNREAD') {
        const mark = async () => {
          for (let at = 0; at < mails.length; at += MAILS_AT_ONCE)
            await changeOnServer(mails.slice(at, at + MAILS_AT_ONCE), { seen: what === 'READ' })
        }
        return void attempt(mark, { failed: t('The mail server did not change this') })
      }
      if (what === 'MOVE') return openRemoteAction({ connectionId, mails })
      const own = records.filter(folder => folder.connectionId === connectionId)
      const folder = folderActionDestination(own, what as MessageFolderAction)
      if (!folder) return openRemoteAction({ connectionId, mails, isFolderMissing: true })
      const others = mails.filter(({ folderId }) => folderId !== folder.id)
      if (others.length > MOST_AT_ONCE)
        openBulkServerActions({ mails: others, matched: mails.length - others.length, folder })
      else if (others.length) void moveMails(others, folder)
    },
    [connectionId, records, t],
  )
}
