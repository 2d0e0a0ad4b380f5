import { type SubmitEvent, useEffect, useRef, useState } from 'react'
import { useText } from '#client/account/step-up/copy.ts'
import { OtpCodeInput } from '#client/account/step-up/OtpCodeInput.tsx'
import { OtpDeliveryPicker } from '#client/account/step-up/OtpDeliveryPicker.tsx'
import { successPause } from '#client/account/step-up/successPause.ts'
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
  const [problem, setProblem] = useState('')
  const [status, setStatus] = useState<'verifying' | 'success'>()
  const field = useRef<HTMLInputElement>(null)
  const isSent = !!challenge?.sent

  const failToStart = t('Could not start verification.')
  const hasStarted = useRef(false)
  useEffect(() => {
    if (hasStarted.current) return
    hasStarted.current = true
    authService.startStepUp().then(setChallenge, () => setProblem(failToStart))
  }, [failToStart])
  useEffect(() => {
    if (isSent) field.current!.focus()
  }, [isSent])

  function follow(next: CodeChallenge) {
    setChallenge(next)
    setCode('')
    setProblem('')
  }

  async function verify(event: SubmitEvent) {
    event.preventDefault()
    if (!challenge?.sent || code.length < 6 || status) return
    setStatus('verifying')
    setProblem('')
    try {
      await authService.verifyStepUp({ challenge_token: challenge.challengeToken, code })
      setStatus('success')
      await successPause()
      settle()
    } catch (error) {
      setStatus(undefined)
      setProblem(requestErrorText(error, language, t('Verification failed.')))
    }
  }

  const close = () => status || settle(new Error(t('Security verification cancelled')))
  return (
    <Dialog open onOpenChange={close}>
      <DialogContent>
        <DialogHeader icon={<RiridaSecurity size={16} />}>
          <DialogTitle>{t('Verify it is you')}</DialogTitle>
          <DialogDescription>{t('Verify a fresh code to authorize this sensitive change.')}</DialogDescription>
        </DialogHeader>
        <form onSubmit={event => void verify(event)}>
          <div className="mt-lg grid gap-lg">
            {challenge && (
              <OtpDeliveryPicker challenge={challenge} onChange={follow} sendCode={authService.sendSecurityCode} />
            )}
            <FormField label={t('Verification code')} error={problem || undefined}>
              <OtpCodeInput
                ref={field}
                value={code}
                onValueChange={next => {
                  setCode(next)
                  setProblem('')
                }}
                onRejectedClear={setCode}
                disabled={!isSent || !!status}
                status={status}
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
