import { type ReactNode, type SubmitEvent, useEffect, useRef, useState } from 'react'
import { useText } from '#client/account/step-up/copy.ts'
import { OtpCodeInput } from '#client/account/step-up/OtpCodeInput.tsx'
import { successPause } from '#client/account/step-up/successPause.ts'
import { isNetworkError } from '#client/core/http/requestErrors.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { CodeAnswer, CodeChallenge } from '#common/account/codes.ts'

export interface CodeEntryProps {
  /** Nothing while it is still on its way. Another one empties the field. */
  challenge?: Pick<CodeChallenge, 'challengeToken' | 'sent'>
  /** Where the code has gone. */
  delivery?: ReactNode
  isExpired?: boolean
  /** Hands the code in. `showSuccess` lets the person see that it was right, before the screen goes on. */
  verify: (answer: CodeAnswer, showSuccess: () => Promise<void>) => Promise<unknown>
  /** What to say of a code that failed without a reason. */
  failure?: string
  /** Why there is no challenge. */
  trouble?: string
  className?: string
  /** The button that hands the code in. */
  children: (entry: { isSent: boolean; isComplete: boolean; isBusy: boolean; isRight: boolean }) => ReactNode
}

/** Takes in a code. */
export function CodeEntry(props: CodeEntryProps) {
  const {
    challenge,
    delivery,
    isExpired = false,
    verify,
    failure,
    trouble,
    className = 'grid gap-lg',
    children,
  } = props
  const t = useText()
  const { language } = useLanguage()
  const [code, setCode] = useState('')
  const [problem, setProblem] = useState<{ text: string; isUnheard?: boolean }>()
  const [status, setStatus] = useState<'verifying' | 'success'>()
  const field = useRef<HTMLInputElement>(null)
  const isSent = !!challenge?.sent
  const isComplete = code.length === 6
  // Before the first code is on its way there is nothing to enter. While another one is sent, the field stays.
  const [hasBeenSent, setHasBeenSent] = useState(isSent)
  if (isSent && !hasBeenSent) setHasBeenSent(true)

  const [entered, setEntered] = useState(challenge)
  if (challenge !== entered) {
    setEntered(challenge)
    setCode('')
    setProblem(undefined)
  }
  useEffect(() => {
    if (isSent) field.current!.focus()
  }, [isSent])

  async function submit(event: SubmitEvent) {
    event.preventDefault()
    if (!isSent || isExpired || status) return
    if (!isComplete) return setProblem({ text: t('The code has six digits.') })
    setStatus('verifying')
    setProblem(undefined)
    try {
      await verify({ challenge_token: challenge.challengeToken, code }, () => {
        setStatus('success')
        return successPause()
      })
    } catch (error) {
      setStatus(undefined)
      const text = requestErrorText(error, language, failure ?? t('Verification failed.'))
      setProblem({ text, isUnheard: isNetworkError(error) })
    }
  }

  return (
    <form noValidate onSubmit={event => void submit(event)} className={className}>
      {delivery}
      {!hasBeenSent && trouble && <Notice tone="danger">{trouble}</Notice>}
      {hasBeenSent && (
        <>
          <FormField label={t('Verification code')} error={problem?.text}>
            <OtpCodeInput
              ref={field}
              value={code}
              onValueChange={next => {
                setCode(next)
                setProblem(undefined)
              }}
              onRejectedClear={setCode}
              disabled={!isSent || isExpired || !!status}
              status={status}
              aria-invalid={!!problem && !problem.isUnheard} // a code that nobody has refused stays
            />
          </FormField>
          {children({ isSent, isComplete, isBusy: !!status, isRight: status === 'success' })}
        </>
      )}
    </form>
  )
}
