/*
 * Offers a button that calls the assistant into the current meeting. It shows only to people who
 * have the assistant and are in the call under their account's email, and only while the assistant
 * is not in yet. Once view shows the assistant, the button goes away.
 */
import { useState } from 'react'
import { OrlekMark } from '#client/assistant/shared/OrlekMark.tsx'
import { useText } from '#client/assistant/voice/copy.ts'
import { askOrlekIn } from '#client/assistant/voice/data.ts'
import type { CurrentCall } from '#client/calls/shared/currentCall.ts'
import { useIsOrlekOffered } from '#client/core/access/useIsOrlekOffered.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { isOrlekIn } from '#common/calls/isOrlekIn.ts'

/** Has the assistant come into a meeting. */
export function AskOrlekIn({ view, email }: CurrentCall) {
  const t = useText()
  const { user } = useAuth()
  const isOffered = useIsOrlekOffered()
  const [isBusy, setIsBusy] = useState(false)
  if (!isOffered || user?.email !== email || view?.call.scope_type !== 'MEETING' || isOrlekIn(view)) return
  // Takes the id as a parameter because the check of view above does not narrow its type inside a
  // hoisted function.
  async function ask(call_id: string) {
    setIsBusy(true)
    await attempt(() => askOrlekIn({ call_id }), { failed: t('Orlek could not join this meeting') })
    setIsBusy(false)
  }
  return (
    <Button variant="outline" busy={isBusy} onClick={() => void ask(view.call.id)}>
      <OrlekMark className="size-4" />
      {t('Ask Orlek to join')}
    </Button>
  )
}
