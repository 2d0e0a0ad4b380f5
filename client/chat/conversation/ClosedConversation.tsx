import { useNavigate } from 'react-router'
import { outgoingMessages } from '#client/chat/conversation/outgoing.ts'
import { useUnsentText } from '#client/chat/conversation/useUnsentText.tsx'
import { conversationScope } from '#client/chat/conversationScope.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import RefusedMessage from '#client/chat/outgoing/refused/RefusedMessage.tsx'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { useAllWaitingMessages } from '#client/chat/shared/outgoing/createOutbox.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'

/** For somebody who can no longer open a conversation. */
export default function ClosedConversation({ id }: { id: string }) {
  const t = useText()
  const navigate = useNavigate()
  const scope = conversationScope(id)
  const unsent = useUnsentText(scope)
  const refused = useAllWaitingMessages(scope).filter(({ state }) => state === 'restricted' || state === 'failed')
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
            {refused.map(entry => (
              <div key={entry.key} className="flex w-full flex-col items-center gap-xs">
                <q className="whitespace-pre-wrap" dir="auto">
                  {messagePreview({ body_rich: entry.send.bodyRich, attachments: entry.send.files })}
                </q>
                <RefusedMessage outbox={outgoingMessages} entry={entry} />
              </div>
            ))}
            {unsent?.actions}
            <Button onClick={() => void navigate(chatUrl({}), { replace: true })}>{t('Conversations')}</Button>
          </>
        }
      />
    </main>
  )
}
