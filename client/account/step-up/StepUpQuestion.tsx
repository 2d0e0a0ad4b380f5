/*
 * Opens the dialog, starts one challenge and leaves the entering of the code to CodeForm. The
 * challenge is kept here and replaced through setChallenge as the form moves on. The outcome
 * leaves through settle: with no argument after a verified code, with a cancellation when the
 * person closes the dialog.
 */
import { useEffect, useRef, useState } from 'react'
import { CodeForm } from '#client/account/step-up/CodeForm.tsx'
import { useText } from '#client/account/step-up/copy.ts'
import { cancelled } from '#client/account/step-up/repeatAfterStepUp.ts'
import { authService } from '#client/core/session/authService.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
} from '#client/ui/kit/Dialog.tsx'
import type { CodeChallenge } from '#common/account/codes.ts'

interface StepUpQuestionProps {
  /** Called without a problem once the person has entered the right code. */
  settle: (problem?: Error) => void
}

export function StepUpQuestion({ settle }: StepUpQuestionProps) {
  const t = useText()
  const [challenge, setChallenge] = useState<CodeChallenge>()
  const [hasFailed, setHasFailed] = useState(false)
  // While this is true, closing the dialog does nothing, so a code that is being checked cannot be
  // reported as cancelled. A ref is enough, since nothing drawn depends on it.
  const isVerifying = useRef(false)

  // React's strict mode runs effects twice in development; the ref survives that and keeps a
  // second challenge from being started.
  const hasStarted = useRef(false)
  useEffect(() => {
    if (hasStarted.current) return
    hasStarted.current = true
    // A failed start leaves the challenge undefined and is shown through the form's trouble text.
    authService.startStepUp().then(setChallenge, () => setHasFailed(true))
  }, [])

  return (
    <Dialog open onOpenChange={() => isVerifying.current || settle(cancelled())}>
      <DialogContent
        onOpenAutoFocus={event => {
          event.preventDefault() // else it is on the close button: the rest is still on its way
          ;(event.currentTarget as HTMLElement).focus()
        }}
      >
        <DialogHeader icon={<RiridaSecurity size={16} />}>
          <DialogTitle>{t('Verify it is you')}</DialogTitle>
          <DialogDescription>{t('Verify a fresh code to authorize this sensitive change.')}</DialogDescription>
        </DialogHeader>
        <CodeForm
          className="mt-lg grid gap-lg"
          challenge={challenge}
          onChange={setChallenge}
          sendCode={authService.sendSecurityCode}
          trouble={hasFailed ? t('Could not start verification.') : undefined}
          verify={async (answer, showSuccess) => {
            // Stays set through the success display as well, because settle comes last and takes
            // the dialog away. When verifyStepUp rejects, settle is skipped, the error goes on to
            // the form, and the finally block makes closing possible again.
            isVerifying.current = true
            try {
              await authService.verifyStepUp(answer)
              await showSuccess()
              settle()
            } finally {
              isVerifying.current = false
            }
          }}
        >
          {({ isSent, isComplete, isBusy }) => (
            <DialogFooter>
              <Button disabled={!isSent || !isComplete} busy={isBusy}>
                {t('Verify and continue')}
              </Button>
            </DialogFooter>
          )}
        </CodeForm>
      </DialogContent>
    </Dialog>
  )
}
