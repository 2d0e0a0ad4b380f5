import { Button } from '#client/ui/kit/Button.tsx'
import { useText } from '#client/ui/requests/copy.ts'
import type { useSettling } from '#client/ui/requests/useSettling.ts'

/** What people can do about a request that nobody has confirmed. However often it is sent, it happens once. */
export function RequestAnswers({
  busy,
  settle,
  words,
  sendAgain,
  isLeft,
  size,
}: ReturnType<typeof useSettling> & { size?: 'sm' }) {
  const t = useText()
  const same = { type: 'button', size, disabled: !!busy } as const
  const check = isLeft ? 'cancel' : 'check'
  return (
    <>
      {!isLeft && (
        <Button {...same} variant="ghost" busy={busy === 'cancel'} onClick={() => void settle('cancel')}>
          {words.cancel}
        </Button>
      )}
      {sendAgain ? (
        <Button {...same} onClick={sendAgain}>
          {t('Try again')}
        </Button>
      ) : (
        <Button {...same} busy={busy === check} onClick={() => void settle(check)}>
          {words.check}
        </Button>
      )}
    </>
  )
}
