import { type SubmitEvent, useEffect, useRef, useState } from 'react'
import { useText } from '#client/account/step-up/copy.ts'
import { OtpCodeInput } from '#client/account/step-up/OtpCodeInput.tsx'
import { OtpDeliveryPicker } from '#client/account/step-up/OtpDeliveryPicker.tsx'
import { cancelled } from '#client/account/step-up/repeatAfterStepUp.ts'
import { successPause } from '#client/account/step-up/successPause.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { authService } from '#client/core/session/authService.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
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
import { FormField } from '#client/ui/kit/FormField.tsx'
import type { CodeChallenge } from '#common/account/codes.ts'

interface StepUpQuestionProps {
  /** Called without a problem once the person has entered the right code. */
  settle: (problem?: Error) => void
}

export function StepUpQuestion({ settle }: StepUpQuestionProps) {
  const t = useText()
  const { language } = useLanguage()
  const [challenge, setChallenge] = useState<CodeChallenge>()
  const [code, setCode] = useState('')
  const [problem, setProblem] = useState<{ text: string; isUnheard?: boolean }>()
  const [status, setStatus] = useState<'verifying' | 'success'>()
  const field = useRef<HTMLInputElement>(null)
  const isSent = !!challenge?.sent

  const failToStart = t('Could not start verification.')
  const hasStarted = useRef(false)
  useEffect(() => {
    if (hasStarted.current) return
    hasStarted.current = true
    authService.startStepUp().then(setChallenge, () => setProblem({ text: failToStart }))
  }, [failToStart])
  useEffect(() => {
    if (isSent) field.current!.focus()
  }, [isSent])

  function follow(next: CodeChallenge) {
    setChallenge(next)
    setCode('')
    setProblem(undefined)
  }

  async function verify(event: SubmitEvent) {
    event.preventDefault()
    if (!challenge?.sent || code.length < 6 || status) return
    setStatus('verifying')
    setProblem(undefined)
    try {
      await authService.verifyStepUp({ challenge_token: challenge.challengeToken, code })
      setStatus('success')
      await successPause()
      settle()
    } catch (error) {
      setStatus(undefined)
      const text = requestErrorText(error, language, t('Verification failed.'))
      setProblem({ text, isUnheard: isNetworkError(error) })
    }
  }

  const close = () => status || settle(cancelled())
  return (
    <Dialog open onOpenChange={close}>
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
        <form onSubmit={event => void verify(event)}>
          <div className="mt-lg grid gap-lg">
            {challenge && (
              <OtpDeliveryPicker challenge={challenge} onChange={follow} sendCode={authService.sendSecurityCode} />
            )}
            <FormField label={t('Verification code')} error={problem?.text}>
              <OtpCodeInput
                ref={field}
                value={code}
                onValueChange={next => {
                  setCode(next)
                  setProblem(undefined)
                }}
                onRejectedClear={setCode}
                disabled={!isSent || !!status}
                status={status}
                aria-invalid={!!problem && !problem.isUnheard} // a code that nobody has refused stays
              />
            </FormField>
          </div>
          <DialogFooter>
            <Button disabled={!isSent || code.length < 6} busy={!!status}>
              {t('Verify and continue')}
            </Button>
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
