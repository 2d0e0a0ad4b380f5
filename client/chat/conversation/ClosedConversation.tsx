import { useNavigate } from 'react-router'
import { useUnsentText } from '#client/chat/conversation/useUnsentText.tsx'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'

/** For somebody who can no longer open a conversation. */
export default function ClosedConversation({ id }: { id: string }) {
  const t = useText()
  const navigate = useNavigate()
  const unsent = useUnsentText(conversationScope(id))
  return (
    <main className="contents">
      <AppEmptyState
        illustration={<LockedDrawing />}
        title={t('This conversation is not available')}
        description={
          <>
            {t('It was deleted, or you do not belong to it.')}
            {unsent && <span className="mt-md block">{unsent.words}</span>}
          </>
        }
        action={
          <>
            {unsent?.actions}
            <Button onClick={() => void navigate(chatUrl({}), { replace: true })}>{t('Conversations')}</Button>
          </>
        }
      />
    </main>
  )
}
