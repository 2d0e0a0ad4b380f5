import { useText } from '#client/remote/copy.ts'
import type { OpenDesk } from '#client/remote/desk/currentDesk.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** One press ends it for both. */
export function EndButton({ open: { desk } }: { open: OpenDesk }) {
  const t = useText()
  return (
    <Button
      variant="destructive"
      size="sm"
      onClick={() => void attempt(desk.end, { failed: t('The session did not end') })}
    >
      {t('End session')}
    </Button>
  )
}
