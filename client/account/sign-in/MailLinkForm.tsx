import { AuthFrame } from '#client/account/sign-in/AuthFrame.tsx'
import { useText } from '#client/account/sign-in/copy.ts'
import { EmailField } from '#client/account/sign-in/EmailField.tsx'
import { useSubmission } from '#client/account/sign-in/useSubmission.ts'
import { DeliveryAnimation } from '#client/account/step-up/DeliveryAnimation.tsx'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

interface MailLinkFormProps {
  view: string
  title: string
  description: string
  /** Why the link that somebody had did not work. */
  deadLink?: unknown
  /** The only address to which it can go. */
  email?: string
  send: (email: string) => Promise<unknown>
  sentText: string
  problemText: (problem: unknown) => string
  onBack: () => void
}

/** Mails somebody a link with which they go on. */
export function MailLinkForm({ deadLink, email, send, sentText, problemText, onBack, ...frame }: MailLinkFormProps) {
  const t = useText()
  const { submit, isBusy, isDone, kept, problem } = useSubmission(read => send(read('email')))
  return (
    <AuthFrame
      {...frame}
      isAfter
      footer={
        <Button type="button" variant="link" onClick={onBack}>
          {t('Back')}
        </Button>
      }
    >
      {isDone ? (
        <output className="mt-xl flex items-center gap-md">
          <DeliveryAnimation state={kept ? 'failed' : 'sent'} />
          {kept || sentText}
        </output>
      ) : (
        <form onSubmit={submit} className="auth-form">
          {!!problem && <Notice tone="danger">{problemText(problem)}</Notice>}
          {!!deadLink && !problem && <Notice>{localizeUiError(deadLink)}</Notice>}
          <EmailField name="email" required {...(email && { value: email, readOnly: true })} />
          <Button size="lg" busy={isBusy}>
            {t('Send the link')}
          </Button>
        </form>
      )}
    </AuthFrame>
  )
}
