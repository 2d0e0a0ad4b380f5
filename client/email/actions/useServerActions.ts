import { useCallback } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/email/actions/copy.ts'
import { changeOnServer, findPlaced } from '#client/email/actions/data.ts'
import { fileMails } from '#client/email/actions/fileMails.ts'
import { openRemoteAction } from '#client/email/actions/openServerActions.ts'
import type { ServerActionRequest } from '#client/email/shared/list/serverActions.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { folderActionDestination, type MessageFolderAction } from '#common/email/actions/folderActions.ts'

/** Does what people ask for with mails on their server. It happens at once, unless there is something to choose or to review. */
export function useServerActions(connectionId: string) {
  const t = useText()
  const { records } = useRecords('MailFolder', { sort: 'path', limit: 1000 })
  return useCallback(
    ({ action, items }: ServerActionRequest) => {
      const mails = findPlaced({ items })
      if (mails.length < items.length)
        toast({
          title: t('Some of these lie in no folder that is received any more, so nothing was changed there'),
        })
      if (!mails.length) return
      const what = action.slice('SERVER:'.length)
      if (what === 'READ' || what === 'UNREAD') {
        const mark = () => changeOnServer(mails, { seen: what === 'READ' })
        return void attempt(mark, { failed: t('The mail server did not change this') })
      }
      if (what === 'MOVE') return openRemoteAction({ connectionId, mails })
      const own = records.filter(folder => folder.connectionId === connectionId)
      const folder = folderActionDestination(own, what as MessageFolderAction)
      if (!folder) return openRemoteAction({ connectionId, mails, isFolderMissing: true })
      fileMails(mails, folder)
    },
    [connectionId, records, t],
  )
}
