import { useText } from '#client/remote/copy.ts'
import type { OpenDesk } from '#client/remote/desk/currentDesk.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** One press ends it for both, or gives it up before it has begun. */
export function EndButton({ open: { desk, session } }: { open: OpenDesk }) {
  const t = useText()
  const hasBegun = session?.status === 'ACCEPTED'
  return (
    <Button
      variant={hasBegun ? 'destructive' : 'outline'}
      size="sm"
      onClick={() => void attempt(desk.end, { failed: t('The session did not end') })}
    >
      {hasBegun ? t('End session') : t('Cancel')}
    </Button>
  )
}
