import { useState } from 'react'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { commentScope } from '#client/tasks/activity/commentScope.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { createComment } from '#client/tasks/activity/data.ts'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { MOST_CHARACTERS } from '#common/comments/commentLimit.ts'

interface CommentWriterProps extends LayerProps {
  taskId: string
  /** What was said last. */
  latest: string
}

/** Takes a comment where a task stands among others. What is not sent yet stands in the open task too. */
export default function CommentWriter({ taskId, latest, children, open, onOpenChange }: CommentWriterProps) {
  const t = useText()
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={t('Write a comment')} className="task-comment-writer">
        {latest && <p dir="auto">{latest}</p>}
        <Writing taskId={taskId} onClose={() => onOpenChange?.(false)} />
      </PopoverContent>
    </Popover>
  )
}

function Writing({ taskId, onClose }: { taskId: string; onClose: () => void }) {
  const t = useText()
  const scope = commentScope(taskId)
  const [text, setText] = useState(() => readDraft(scope))
  /** The same for each try, so that an answer that got lost makes no second comment. */
  const [client_request_id, setRequestId] = useState(() => newClientRequestId('comment'))
  const [isBusy, setIsBusy] = useState(false)

  function change(text: string) {
    setText(text)
    writeDraft(scope, text)
    setRequestId(newClientRequestId('comment'))
  }
  async function send() {
    const body_rich = text.trim()
    if (!body_rich || isBusy) return
    setIsBusy(true)
    const work = () => createComment({ client_request_id, task_id: taskId, body_rich })
    const isSent = await attempt(work, { failed: t('Could not post comment') })
    setIsBusy(false)
    if (!isSent) return
    change('')
    onClose()
  }
  return (
    <form
      onSubmit={event => {
        event.preventDefault()
        void send()
      }}
    >
      <Textarea
        // oxlint-disable-next-line jsx-a11y/no-autofocus -- somebody has just asked to write here
        autoFocus
        rows={2}
        maxLength={MOST_CHARACTERS}
        aria-label={t('Write a comment')}
        placeholder={t('Write a comment')}
        enterKeyHint="send"
        value={text}
        onChange={event => change(event.target.value)}
        onKeyDown={event => {
          if (event.key !== 'Enter' || event.shiftKey || event.nativeEvent.isComposing) return
          event.preventDefault()
          void send()
        }}
      />
      <Button size="sm" busy={isBusy} disabled={!text.trim()}>
        {t('Send')}
      </Button>
    </form>
  )
}
