import { readDraft } from '#client/core/device/drafts.ts'
import { commentScope } from '#client/tasks/activity/commentScope.ts'
import { useText } from '#client/tasks/refused/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** What somebody was saying about a task when it went: they can take it along. */
export function LeftComment({ taskId }: { taskId: string }) {
  const t = useText()
  const text = toMentionPlainText(readDraft(commentScope(taskId)))
  if (!text) return null
  const copy = () =>
    attempt(() => writeClipboardText(text), { done: t('Text copied'), failed: t('The text was not copied.') })
  return (
    <div className="mt-md">
      <Notice
        action={
          <Button size="sm" variant="secondary" onClick={copy}>
            {t('Copy')}
          </Button>
        }
      >
        {t('You were writing a comment:')} <bdi className="break-words whitespace-pre-wrap">{text}</bdi>
      </Notice>
    </div>
  )
}
