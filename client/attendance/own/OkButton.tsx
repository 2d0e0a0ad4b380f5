import { useState } from 'react'
import { useText } from '#client/attendance/copy.ts'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Tells the others that the person is well. */
export function OkButton() {
  const t = useText()
  const [isSending, setIsSending] = useState(false)
  async function markOkCheckin() {
    setIsSending(true)
    await attempt(() => wellbeingApi.markOk({}), {
      failed: t('Could not update status'),
      done: { title: t('Status updated'), description: t('Your OK status has been recorded.') },
    })
    setIsSending(false)
  }
  return (
    <Button
      variant="ghost"
      busy={isSending}
      className="attendance-ok"
      aria-label={t('I’m OK')}
      onClick={() => void markOkCheckin()}
    >
      {!isSending && <RiridaSecurity size={16} />}
      <span>{t('I’m OK')}</span>
    </Button>
  )
}
