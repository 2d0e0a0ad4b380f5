import { attachmentFileName } from '#client/core/files/attachments.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { manageComment } from '#client/tasks/activity/data.ts'
import type { Comment } from '#client/tasks/activity/timeline.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** Asks for whom a comment is to go. */
export function DeleteComment({ comment, close }: { comment: Comment; close: () => void }) {
  const t = useText()
  function remove(delete_scope: 'me' | 'everyone') {
    close()
    const work = () => manageComment({ comment_id: comment.id, action: 'delete', delete_scope })
    void attempt(work, { failed: t('Message could not be deleted') })
  }
  return (
    <Dialog open onOpenChange={close}>
      <DialogContent>
        <DialogHeader icon={<RiridaTrash size={16} />}>
          <DialogTitle>{t('Delete this comment?')}</DialogTitle>
          <DialogDescription>
            {comment.reply_count
              ? t('Its replies go too. What is deleted for everyone cannot be brought back.')
              : t('What is deleted for everyone cannot be brought back.')}
          </DialogDescription>
        </DialogHeader>
        <blockquote dir="auto" className="line-clamp-3 text-muted ltr:text-left rtl:text-right">
          {toMentionPlainText(comment.body_rich).trim() ||
            (comment.attachments ?? []).map(attachmentFileName).join(', ')}
        </blockquote>
        <DialogFooter>
          <Button variant="ghost" onClick={close}>
            {t('Cancel')}
          </Button>
          <Button variant="outline" onClick={() => remove('me')}>
            {t('Delete for me')}
          </Button>
          <Button variant="destructive" onClick={() => remove('everyone')}>
            {t('Delete for everyone')}
          </Button>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
