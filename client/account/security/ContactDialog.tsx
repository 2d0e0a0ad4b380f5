import './ContactDialog.css'
import { type SubmitEvent, useEffect, useRef, useState } from 'react'
import { useText } from '#client/account/security/copy.ts'
import { PhoneNumberField, type TypedNumber } from '#client/account/security/PhoneNumberField.tsx'
import { PasswordInput } from '#client/account/shared/password/PasswordInput.tsx'
import { DeliveryAnimation } from '#client/account/step-up/DeliveryAnimation.tsx'
import { OtpCodeInput } from '#client/account/step-up/OtpCodeInput.tsx'
import { isCancelled } from '#client/account/step-up/repeatAfterStepUp.ts'
import { successPause } from '#client/account/step-up/successPause.ts'
import { useCountdown } from '#client/account/step-up/useCountdown.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaEmail } from '#client/ui/icons/RiridaEmail.ts'
import { RiridaSmartphone } from '#client/ui/icons/RiridaSmartphone.ts'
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
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { CodeAnswer, CodeChannel, CodeSending } from '#common/account/codes.ts'
import {
  guessPhoneCountry,
  internationalPhone,
  isValidMobileNumber,
  nationalPhonePart,
} from '#common/account/phoneNumbers.ts'

/** A code is on its way. */
export interface SentCode extends Partial<CodeSending> {
  challengeToken: string
}

interface ContactDialogProps {
  channel: CodeChannel
  /** What is known of it so far. */
  known?: string
  /** The first contact of an account is confirmed with its password. */
  needsPassword?: boolean
  /** Has a code sent. Answers nothing if the address or number is verified already. */
  request: (destination: string, password?: string) => Promise<SentCode | undefined>
  /** Answers what remains to be done once the person has seen that it worked. The dialog waits for that too. */
  verify: (answer: CodeAnswer) => Promise<() => unknown>
  onClose: () => void
}

/** Asks for an address or a number, and for the code that was sent there. Draw it only while it is open. */
export function ContactDialog({ channel, known = '', needsPassword, request, verify, onClose }: ContactDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [email, setEmail] = useState(channel === 'email' ? known : '')
  const [number, setNumber] = useState<TypedNumber>(() => {
    const country = guessPhoneCountry(channel === 'sms' ? known : '')
    return { country, digits: nationalPhonePart(channel === 'sms' ? known : '', country) }
  })
  const [password, setPassword] = useState('')
  const [sent, setSent] = useState<SentCode & { to: string }>()
  const [code, setCode] = useState('')
  const [busy, setBusy] = useState<'request' | 'verify' | 'done'>()
  const [problem, setProblem] = useState<{ text: string; isUnheard?: boolean; isPassword?: boolean }>()
  const [hasFailed, setHasFailed] = useState(false)
  const [untilResend, waitToResend] = useCountdown()
  const [untilExpiry, waitToExpire] = useCountdown()
  const codeField = useRef<HTMLInputElement>(null)

  const isText = channel === 'sms'
  const destination = isText ? internationalPhone(number.digits, number.country) : email.trim()
  const isValid = isText ? isValidMobileNumber(number.digits, number.country) : /^\S+@\S+\.\S+$/.test(destination)
  const fail = (error: unknown, fallback: string) =>
    setProblem({
      text: requestErrorText(error, language, fallback),
      isUnheard: isNetworkError(error),
      isPassword: (error as { code?: string }).code === 'WRONG_PASSWORD',
    })
  const destinationProblem = problem?.isPassword ? undefined : problem?.text

  const isCodeStep = !!sent
  useEffect(() => {
    if (isCodeStep) codeField.current!.focus()
  }, [isCodeStep])

  async function send() {
    if (busy) return
    if (!isValid)
      return setProblem({ text: t(isText ? 'Enter a valid mobile number.' : 'Enter a valid email address.') })
    setBusy('request')
    setProblem(undefined)
    setHasFailed(false)
    try {
      const challenge = await request(destination, needsPassword ? password : undefined)
      if (!challenge) return onClose()
      setCode('')
      setSent({ ...challenge, to: challenge.maskedDestination ?? destination })
      waitToExpire(challenge.expiresInSeconds || 600)
      waitToResend(challenge.resendAfterSeconds || 60)
    } catch (error) {
      if (isCancelled(error)) return
      setHasFailed(true)
      fail(error, t('Could not send the code'))
      const { response } = error as { response?: { data?: Partial<CodeSending> } }
      waitToResend(response?.data?.resendAfterSeconds ?? 0)
    } finally {
      setBusy(undefined)
    }
  }

  async function check() {
    if (!sent || code.length < 6 || !untilExpiry || busy) return
    setBusy('verify')
    setProblem(undefined)
    try {
      const finish = await verify({ challenge_token: sent.challengeToken, code })
      setBusy('done')
      await successPause()
      await finish()
      onClose()
    } catch (error) {
      setBusy(undefined)
      fail(error, t('Could not verify the code'))
    }
  }

  function submit(event: SubmitEvent) {
    event.preventDefault()
    void (sent ? check() : send())
  }
  const edit =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      set(value)
      setProblem(undefined)
      setHasFailed(false)
    }

  const Icon = isText ? RiridaSmartphone : RiridaEmail
  const steps = [isText ? t('Mobile number') : t('Email'), t('Verification code')]
  return (
    <Dialog open onOpenChange={() => busy || onClose()}>
      <DialogContent hideCloseButton={!!busy}>
        <DialogHeader icon={<Icon size={16} />}>
          <DialogTitle>{t(isText ? 'Verify your mobile number' : 'Verify your email address')}</DialogTitle>
          <DialogDescription>
            {sent
              ? t(
                  isText
                    ? 'Enter the 6-digit code we sent. Wrong number? Go back and correct it.'
                    : 'Enter the 6-digit code we sent. Wrong address? Go back and correct it.',
                )
              : t(
                  isText
                    ? 'We will send a one-time code to this number. Verification does not change your notification preferences.'
                    : 'We will send a one-time code there. From then on you sign in with this address.',
                )}
          </DialogDescription>
        </DialogHeader>
        <ol className="contact-steps">
          {steps.map((step, index) => (
            <li key={step} aria-current={index === Number(isCodeStep) ? 'step' : undefined}>
              {step}
            </li>
          ))}
        </ol>
        <form noValidate onSubmit={submit}>
          {sent ? (
            <div className="grid gap-lg">
              <div className="rd-delivery-row">
                <DeliveryAnimation channel={channel} state={busy === 'request' ? 'sending' : 'sent'} />
                <output>
                  {t(isText ? 'Code sent to:' : 'Code sent to this address:')} <bdi dir="ltr">{sent.to}</bdi>
                </output>
              </div>
              <FormField label={t('Verification code')} error={problem?.text}>
                <OtpCodeInput
                  ref={codeField}
                  value={code}
                  onValueChange={edit(setCode)}
                  onRejectedClear={setCode}
                  disabled={!!busy || !untilExpiry}
                  status={busy === 'done' ? 'success' : busy === 'verify' ? 'verifying' : undefined}
                  aria-invalid={!!problem && !problem.isUnheard}
                />
              </FormField>
              <div className="flex flex-wrap items-center justify-between gap-sm text-muted">
                <span role="timer">
                  {untilExpiry
                    ? t(
                        'Code expires in {0}:{1}',
                        Math.floor(untilExpiry / 60),
                        String(untilExpiry % 60).padStart(2, '0'),
                      )
                    : t('This code expired. Request a new one.')}
                </span>
                <Button type="button" variant="link" disabled={!!busy || untilResend > 0} onClick={() => void send()}>
                  {untilResend ? t('Resend in {0}s', untilResend) : t('Resend code')}
                </Button>
              </div>
            </div>
          ) : (
            <div className="grid gap-lg">
              {isText ? (
                <PhoneNumberField value={number} onChange={edit(setNumber)} error={destinationProblem} />
              ) : (
                <FormField label={t('Email')} error={destinationProblem}>
                  <Input
                    type="email"
                    autoComplete="email"
                    value={email}
                    onChange={event => edit(setEmail)(event.target.value)}
                  />
                </FormField>
              )}
              {needsPassword && (
                <FormField
                  label={t('Current password')}
                  error={problem?.isPassword ? problem.text : undefined}
                  hint={t('Only for your first contact. Later a code will do.')}
                >
                  <PasswordInput
                    autoComplete="current-password"
                    value={password}
                    onChange={event => edit(setPassword)(event.target.value)}
                  />
                </FormField>
              )}
              {(busy || hasFailed) && <DeliveryAnimation channel={channel} state={busy ? 'sending' : 'failed'} />}
            </div>
          )}
          <DialogFooter>
            {sent ? (
              <>
                <Button
                  type="button"
                  variant="ghost"
                  disabled={!!busy}
                  onClick={() => {
                    setSent(undefined)
                    edit(setCode)('')
                  }}
                >
                  {t(isText ? 'Change number' : 'Change address')}
                </Button>
                <Button disabled={code.length < 6 || !untilExpiry} busy={busy === 'verify'}>
                  {busy === 'done' && <CheckGlyph />}
                  {busy === 'done'
                    ? t(isText ? 'Mobile number verified' : 'Email verified')
                    : busy === 'verify'
                      ? t('Verifying...')
                      : t(isText ? 'Verify number' : 'Verify email')}
                </Button>
              </>
            ) : (
              <Button disabled={!isValid || (needsPassword && !password)} busy={busy === 'request'}>
                {busy ? t('Sending code...') : t('Send verification code')}
              </Button>
            )}
          </DialogFooter>
        </form>
      </DialogContent>
    </Dialog>
  )
}
