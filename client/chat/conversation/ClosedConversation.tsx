import { useNavigate } from 'react-router'
import { useText } from '#client/chat/lateCopy.ts'
import { useComposerText, writeComposerText } from '#client/chat/shared/composer/composerText.ts'
import { conversationScope } from '#client/chat/shared/conversationScope.ts'
import { chatUrl } from '#client/chat/shared/openConversation.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing } from '#client/ui/kit/drawings.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** For somebody who can no longer open a conversation. What they had begun to write there is still theirs. */
export default function ClosedConversation({ id }: { id: string }) {
  const t = useText()
  const navigate = useNavigate()
  const isPhone = usePhoneLayout()
  const scope = conversationScope(id)
  const text = toMentionPlainText(useComposerText(scope)).trim()
  const copy = () =>
    attempt(() => writeClipboardText(text), { done: t('Copied'), failed: t('The text was not copied') })
  return (
    <main className="contents">
      <AppEmptyState
        illustration={<LockedDrawing />}
        title={t('This conversation is not available')}
        description={
          <>
            {t('It was deleted, or you do not belong to it.')}
            {text && (
              <>
                <span className="mt-md block">{t('You had begun to write:')}</span>
                <q className="block whitespace-pre-wrap" dir="auto">
                  {text}
                </q>
              </>
            )}
          </>
        }
        action={
          <>
            {text && (
              <>
                <Button variant="secondary" onClick={() => void copy()}>
                  {t('Copy text')}
                </Button>
                <Button variant="ghost" onClick={() => writeComposerText(scope, '')}>
                  {t('Discard')}
                </Button>
              </>
            )}
            {isPhone && (
              <Button onClick={() => void navigate(chatUrl({}), { replace: true })}>{t('Conversations')}</Button>
            )}
          </>
        }
      />
    </main>
  )
}
