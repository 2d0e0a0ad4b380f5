import { useComposerText, writeComposerText } from '#client/chat/composer/composerText.ts'
import { useText } from '#client/chat/lateCopy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { writeClipboardText } from '#client/ui/text/writeClipboardText.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** What somebody had begun to write where they can write no more is still theirs. `scope`: see `MessageComposer`. */
export function useUnsentText(scope: string) {
  const t = useText()
  const text = toMentionPlainText(useComposerText(scope)).trim()
  const copy = () =>
    attempt(() => writeClipboardText(text), { done: t('Copied'), failed: t('The text was not copied') })
  if (!text) return
  return {
    words: (
      <>
        <span className="block">{t('You had begun to write:')}</span>
        <q className="block whitespace-pre-wrap" dir="auto">
          {text}
        </q>
      </>
    ),
    actions: (
      <>
        <Button variant="secondary" onClick={() => void copy()}>
          {t('Copy text')}
        </Button>
        <Button variant="ghost" onClick={() => writeComposerText(scope, '')}>
          {t('Discard')}
        </Button>
      </>
    ),
  }
}
