import { AccessRequest } from '#client/sharing/shared/AccessRequest.tsx'
import { useAccessRequest } from '#client/sharing/shared/useAccessRequest.ts'
import { useText } from '#client/tasks/links/copy.ts'
import { LeftComment } from '#client/tasks/refused/LeftComment.tsx'
import { RefusedNotice } from '#client/tasks/RefusedNotice.tsx'
import { RiridaSearch } from '#client/ui/icons/RiridaSearch.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'

interface TaskNotFoundProps {
  token: string
  /** Its title, if somebody has deleted it while the person had it open. */
  deleted?: string
  onClose: () => void
}

/**
 * Where a link leads nowhere, or to something that others have not opened to the person. Nobody learns which it is, but those who
 * had the task before them.
 */
export function TaskNotFound({ token, deleted, onClose }: TaskNotFoundProps) {
  const t = useText()
  const isReady = useAccessRequest(token, 'VIEW').request?.status === 'ONCE'
  return (
    <Dialog open historyBack={false} onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader icon={<RiridaSearch size={20} />}>
          <DialogTitle>
            {deleted ? t('This task was deleted') : isReady ? t('You have been let in') : t('Task not found')}
          </DialogTitle>
          <DialogDescription>
            {deleted && t('“{0}” was deleted just now. It can be restored from Deleted items.', deleted)}
            {!deleted &&
              !isReady &&
              t(
                token
                  ? 'We could not find this task. It may have been deleted, moved, or you may not have access.'
                  : 'This task link is missing the information needed to open it.',
              )}
          </DialogDescription>
        </DialogHeader>
        <RefusedNotice draftsOf={token} />
        {token && <LeftComment taskId={token} />}
        {token && !deleted && !token.startsWith('/') && (
          <div className="mt-md">
            <AccessRequest kind="Task" id={token} />
          </div>
        )}
        <DialogFooter>
          <Button variant="outline" onClick={onClose}>
            {t('Go back')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
