import { Button } from '#client/ui/kit/Button.tsx'
import { useText } from '#client/ui/requests/copy.ts'
import type { useSettling } from '#client/ui/requests/useSettling.ts'

/** What people can do about a request that nobody has confirmed. Neither sends it again. */
export function RequestAnswers({ busy, settle, size }: ReturnType<typeof useSettling> & { size?: 'sm' }) {
  const t = useText()
  return (
    <>
      <Button
        type="button"
        variant="ghost"
        size={size}
        busy={busy === 'cancel'}
        disabled={!!busy}
        onClick={() => void settle('cancel')}
      >
        {t('Cancel uncommitted request')}
      </Button>
      <Button type="button" size={size} busy={busy === 'check'} disabled={!!busy} onClick={() => void settle('check')}>
        {t('Check original request')}
      </Button>
    </>
  )
}
