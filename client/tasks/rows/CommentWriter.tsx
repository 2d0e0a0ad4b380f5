import { useEffect, useRef, useState } from 'react'
import type { MentionField } from '#client/chat/shared/composer/mentionField.ts'
import { MentionInput } from '#client/chat/shared/composer/MentionInput.tsx'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { readDraft, writeDraft } from '#client/core/device/drafts.ts'
import { checkLength } from '#client/tasks/activity/checkLength.ts'
import { commentScope } from '#client/tasks/activity/commentScope.ts'
import { useText } from '#client/tasks/activity/copy.ts'
import { createComment } from '#client/tasks/activity/data.ts'
import { useMentionAccess } from '#client/tasks/activity/useMentionAccess.ts'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface CommentWriterProps extends LayerProps {
  task: RecordOf<'Task'>
  /** What was said last. */
  latest: string
}

/** Takes a comment where a task stands among others. What is not sent yet stands in the open task too. */
export default function CommentWriter({ task, latest, children, open, onOpenChange }: CommentWriterProps) {
  const t = useText()
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={t('Write a comment')} className="task-comment-writer">
        {latest && <p dir="auto">{latest}</p>}
        <Writing task={task} onClose={() => onOpenChange?.(false)} />
      </PopoverContent>
    </Popover>
  )
}

function Writing({ task, onClose }: { task: RecordOf<'Task'>; onClose: () => void }) {
  const t = useText()
  const scope = commentScope(task.id)
  const [text, setText] = useState(() => readDraft(scope))
  /** The same for each try, so that an answer that got lost makes no second comment. */
  const [client_request_id, setRequestId] = useState(() => newClientRequestId('comment'))
  const [isBusy, setIsBusy] = useState(false)
  const openToMentioned = useMentionAccess(task)
  const field = useRef<MentionField>(null)
  // Somebody has just asked to write here.
  useEffect(() => field.current?.focus(), [])

  function change(text: string) {
    setText(text)
    writeDraft(scope, text)
    setRequestId(newClientRequestId('comment'))
  }
  async function send() {
    const body_rich = text.trim()
    if (!body_rich || isBusy) return
    setIsBusy(true)
    const work = async () => {
      checkLength(body_rich)
      await openToMentioned(body_rich)
      await createComment({ client_request_id, task_id: task.id, body_rich })
    }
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
      <MentionInput
        ref={field}
        rows={2}
        className="rd-field"
        aria-label={t('Write a comment')}
        placeholder={t('Write a comment')}
        workspaceId={task.workspace_id}
        specialMentions="assignees"
        value={text}
        onChange={change}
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
