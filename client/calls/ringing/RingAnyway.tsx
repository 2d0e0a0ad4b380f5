import { useState } from 'react'
import { useText } from '#client/calls/copy.ts'
import { callInvite } from '#client/calls/data.ts'
import { openRingAnyway } from '#client/calls/ringing/openRingAnyway.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getFocusAvailability } from '#client/focus/shared/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaBellRing } from '#client/ui/icons/RiridaBellRing.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface RingAnywayProps {
  callId: string
  channelId: string
  email: string
  name: string
}

/** Offers to ring at somebody who focuses, to those whom the workspace lets do so. */
export default function RingAnyway({ callId, channelId, email, name }: RingAnywayProps) {
  const t = useText()
  const { answer } = useAnswer(
    () => getFocusAvailability({ channelId, recipientEmail: email, isCall: true }),
    undefined,
    `${channelId} ${email}`,
  )
  const [isBusy, setIsBusy] = useState(false)
  if (!answer?.canNotifyAnyway) return null
  const { requireReason } = answer
  async function ring() {
    setIsBusy(true)
    await attempt(() => callInvite({ callId, email, urgentReason: '' }), { failed: t('They could not be called') })
    setIsBusy(false)
  }
  return (
    <Button
      variant="secondary"
      busy={isBusy}
      onClick={() => (requireReason ? openRingAnyway({ callId, email, name }) : void ring())}
    >
      <RiridaBellRing size={16} />
      {t('Ring anyway')}
    </Button>
  )
}
