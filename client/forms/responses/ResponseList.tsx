import { useState, useSyncExternalStore } from 'react'
import { useText } from '#client/forms/responses/copy.ts'
import { openInbox } from '#client/forms/responses/openInbox.ts'
import { ResponseRows } from '#client/forms/responses/ResponseRows.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface ResponseListProps {
  workspaceId: string
  /** Those to one form alone. */
  formId?: string
  openId: string
}

/** The other responses, beside the open one. `workspaceId` and `formId` stay those that it began with. */
export function ResponseList({ workspaceId, formId, openId }: ResponseListProps) {
  const t = useText()
  const [inbox] = useState(() => openInbox({ workspace_id: workspaceId, form_id: formId }))
  const { answer } = useSyncExternalStore(inbox.subscribe, inbox.getSnapshot)
  const [isLoading, setLoading] = useState(false)
  // Whoever came by a link to the only one needs no list.
  if (!answer || answer.items.length < 2) return
  async function loadMore() {
    setLoading(true)
    await attempt(inbox.loadMore, { failed: t('Form responses could not be loaded.') })
    setLoading(false)
  }
  return (
    <nav aria-label={t('Responses')} className="response-list">
      <ResponseRows responses={answer.items} openId={openId} place={formId ? { formId } : undefined} />
      {answer.cursor && (
        <Button variant="ghost" className="w-full" busy={isLoading} onClick={() => void loadMore()}>
          {t('Load more responses')}
        </Button>
      )}
    </nav>
  )
}
