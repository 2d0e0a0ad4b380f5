import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/copies/copy.ts'
import { checkSubmittedLocation } from '#client/email/copies/data.ts'
import { openSubmittedLocation } from '#client/email/copies/openCopies.ts'
import { summarizeOutgoingMessage } from '#client/email/shared/list/messageSummary.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { SubmittedLocation } from '#common/email/records.ts'

interface SubmittedCopyProps {
  email: RecordOf<'OutgoingEmail'>
  copy: SubmittedLocation
  /** Of the connection by now. */
  connectionRevision: number
  /** Where its folder is by now. */
  path?: string
  /** Opens the sent mail. */
  onRead?: () => void
  /** After a rename: what counts is whether it is still there. */
  isRenamed?: boolean
}

/** Looks whether a copy is still there, and says so if it is not. */
export function useCopyCheck(email: RecordOf<'OutgoingEmail'>, copy: SubmittedLocation) {
  const t = useText()
  const [isChecking, setIsChecking] = useState(false)
  async function check() {
    setIsChecking(true)
    await attempt(
      async () => {
        const { location } = await checkSubmittedLocation({ outgoing_id: email.id, location_id: copy.id })
        if (!location) toast({ title: t('This copy is not on the mail server any more') })
      },
      { failed: t('The mail server did not answer') },
    )
    setIsChecking(false)
  }
  return { isChecking, check }
}

/** What is known of a copy. Whoever renames its folder elsewhere, or connects the mailbox anew, makes that uncertain. */
export function usePresence({ copy, connectionRevision, path }: Omit<SubmittedCopyProps, 'email'>) {
  const t = useText()
  if (copy.connectionRevision !== connectionRevision)
    return t('Original copy from an earlier connection; current location unqualified')
  return copy.presence === 'PRESENT' && copy.path === path
    ? t('Original bytes observed')
    : t('Copy acknowledged; current presence unobserved')
}

/** One copy of a sent mail on the mail server, with what can be done about it. */
export function SubmittedCopy(props: SubmittedCopyProps) {
  const { email, copy, onRead, isRenamed } = props
  const t = useText()
  const { language } = useLanguage()
  const { isChecking, check } = useCopyCheck(email, copy)
  return (
    <li className="grid gap-xs py-sm">
      <bdi className="font-medium">{summarizeOutgoingMessage(email, language).subject}</bdi>
      <small className="text-muted">{usePresence(props)}</small>
      <span className="flex flex-wrap gap-xs">
        {isRenamed ? (
          <Button type="button" variant="outline" size="sm" busy={isChecking} onClick={() => void check()}>
            {t('Check translated original location')}
          </Button>
        ) : (
          <>
            {onRead && (
              <Button type="button" variant="outline" size="sm" onClick={onRead}>
                {t('Read original outgoing message')}
              </Button>
            )}
            <Button
              type="button"
              variant="outline"
              size="sm"
              onClick={() => openSubmittedLocation({ outgoingId: email.id, locationId: copy.id })}
            >
              {t('Manage original server location')}
            </Button>
          </>
        )}
      </span>
    </li>
  )
}
