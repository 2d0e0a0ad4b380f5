import { useText } from '#client/ui/frame/copy.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Takes the place of a few lines that did not arrive, where nobody may say that there are none. */
export function UnreadHint({ onRetry }: { onRetry: () => void }) {
  const t = useText()
  return (
    <Button variant="link" size="sm" className="justify-self-start" onClick={onRetry}>
      {t('Could not load. Retry')}
    </Button>
  )
}
