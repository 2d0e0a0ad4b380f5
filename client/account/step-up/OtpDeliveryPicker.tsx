/*
 * Draws a button for each delivery method and, below them, how the latest sending went. The
 * challenge belongs to the parent: a press hands back a copy marked as unsent, awaits sendCode,
 * and on success hands back the copy merged with the server's answer. The component itself keeps
 * what concerns a single sending: the channel for the animation, the running flag, the error text
 * and the countdown that blocks the next press.
 */
import { useState } from 'react'
import { textIn, useText } from '#client/account/step-up/copy.ts'
import { DeliveryAnimation } from '#client/account/step-up/DeliveryAnimation.tsx'
import { useCountdown } from '#client/account/step-up/useCountdown.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaEmail } from '#client/ui/icons/RiridaEmail.ts'
import { RiridaSmartphone } from '#client/ui/icons/RiridaSmartphone.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { CodeChallenge, CodeChannel, CodeSending } from '#common/account/codes.ts'

/**
 * Resolving is not enough to count as success: the picker also wants sent and a masked destination
 * in the answer.
 */
export type SendCode = (challengeToken: string, channel: CodeChannel) => Promise<CodeSending>

interface OtpDeliveryPickerProps {
  challenge: CodeChallenge
  /**
   * Gets a whole challenge, not a patch: once before the request and again after a confirmed
   * sending.
   */
  onChange: (challenge: CodeChallenge) => void
  sendCode: SendCode
}

/** Where a code is to go. Sends it there, and again when the person has waited long enough. */
export function OtpDeliveryPicker({ challenge, onChange, sendCode }: OtpDeliveryPickerProps) {
  const t = useText()
  const { language } = useLanguage()
  // The prop gives the first value only; after that each accepted press sets it.
  const [channelInUse, setChannelInUse] = useState(challenge.channel)
  const [isSending, setIsSending] = useState(false)
  const [problem, setProblem] = useState('')
  const [secondsLeft, waitFor] = useCountdown()

  async function send(channel: CodeChannel) {
    // Zero seconds is falsy, so a press goes through once the countdown is over and no sending is
    // running.
    if (isSending || secondsLeft) return
    setChannelInUse(channel)
    setIsSending(true)
    setProblem('')
    // Unmarking the challenge before the request keeps an earlier success from covering a later
    // failure, because the state below looks at sent before it looks at problem.
    const asked = { ...challenge, channel, sent: false }
    onChange(asked)
    try {
      const sending = await sendCode(challenge.challengeToken, channel)
      // Throwing here sends an unconfirmed answer down the same path as a refused request. This
      // error carries no response, so the wait becomes 0 and a retry is possible at once.
      if (!sending.sent || !sending.maskedDestination) throw new Error(textIn()('Delivery was not confirmed'))
      onChange({ ...asked, ...sending })
      // A zero is replaced by 60 just as a missing value is, so a success is followed by a wait
      // even then.
      waitFor(sending.resendAfterSeconds || 60)
    } catch (error) {
      setProblem(requestErrorText(error, language, t('Could not send the code. Retry or choose another method.')))
      // A refusal may bring its own wait: with resendAfterSeconds 1 the buttons stay blocked for a
      // second. A failure without a response leaves no wait.
      const { response } = error as { response?: { data?: Partial<CodeSending> } }
      waitFor(response?.data?.resendAfterSeconds ?? 0)
    } finally {
      setIsSending(false)
    }
  }

  const { methods, sent, maskedDestination = '' } = challenge
  // Sending wins over sent, and sent over failed. Before the first press all three are empty, the
  // result is an empty string, and the delivery row is not drawn.
  const state = isSending ? 'sending' : sent ? 'sent' : problem && 'failed'
  return (
    <div className="otp-security-picker grid gap-sm" aria-busy={isSending}>
      <fieldset className="otp-security-methods grid min-w-0 gap-xs">
        <legend className="mb-sm">{t('Where should we send your verification code?')}</legend>
        {methods.map(({ channel, maskedDestination, available }) => {
          // Any channel other than sms gets the email icon and label, so a new channel needs its
          // own case here and in the label.
          const Icon = channel === 'sms' ? RiridaSmartphone : RiridaEmail
          return (
            <Button
              key={channel}
              type="button"
              variant="outline"
              aria-pressed={channel === challenge.channel}
              disabled={isSending || secondsLeft > 0 || !available}
              onClick={() => void send(channel)}
            >
              <Icon size={18} />
              {channel === 'sms' ? t('Text message') : t('Email')}
              <span className="ms-auto truncate text-muted">
                <bdi dir="ltr" className="block truncate">
                  {maskedDestination}
                </bdi>
              </span>
              {!available && <small>{t('Delivery unavailable')}</small>}
            </Button>
          )
        })}
      </fieldset>
      {!methods.length && (
        <Notice tone="danger">{t('No verification method is available. Contact your administrator.')}</Notice>
      )}
      {state && (
        <div className="otp-security-delivery rd-delivery-row">
          <DeliveryAnimation channel={channelInUse} state={state} />
          <div className="otp-security-delivery-content">
            <p role={state === 'failed' ? 'alert' : 'status'}>
              {state === 'sending' && t('Sending your code…')}
              {state === 'sent' && t('Code sent to {0}', `\u2066${maskedDestination}\u2069`)}
              {state === 'failed' && problem}
            </p>
            {/* A timer is not read out at every second. */}
            {secondsLeft > 0 && (
              <p role="timer" className="otp-security-retry text-muted">
                {t('Resend or switch method in {0}s', secondsLeft)}
              </p>
            )}
            {!secondsLeft && sent && (
              <Button
                type="button"
                variant="link"
                className="otp-security-retry"
                disabled={isSending}
                onClick={() => void send(challenge.channel)}
              >
                {t('Resend code')}
              </Button>
            )}
          </div>
        </div>
      )}
    </div>
  )
}
