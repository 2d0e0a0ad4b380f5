import { useState } from 'react'
import { useText } from '#client/account/sign-in/copy.ts'
import { useSubmission } from '#client/account/sign-in/useSubmission.ts'
import { DeliveryAnimation } from '#client/account/step-up/DeliveryAnimation.tsx'
import { authService } from '#client/core/session/authService.ts'
import { requestErrorText } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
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
import { Input } from '#client/ui/kit/Input.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

interface HelpDialogProps {
  /** What the person has typed as their address so far. */
  identifier: string
  onClose: () => void
}

/** For people who cannot sign in: a link for a new password, or a message to somebody who can help. */
export default function HelpDialog({ identifier, onClose }: HelpDialogProps) {
  const t = useText()
  const [kind, setKind] = useState<'password' | 'message'>('password')
  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent>
        <DialogHeader icon={<RiridaSupport size={16} />}>
          <DialogTitle>{t('Help with signing in')}</DialogTitle>
          <DialogDescription>
            {kind === 'password'
              ? t('We mail you a link with which you set a new password.')
              : t('Your message goes to those who run your workspace.')}
          </DialogDescription>
        </DialogHeader>
        <SegmentedControl
          className="mt-lg"
          ariaLabel={t('Help with signing in')}
          value={kind}
          onValueChange={setKind}
          options={[
            { value: 'password', label: t('New password') },
            { value: 'message', label: t('Ask an admin') },
          ]}
        />
        <HelpForm key={kind} kind={kind} identifier={identifier} onClose={onClose} />
      </DialogContent>
    </Dialog>
  )
}

function HelpForm({ kind, identifier, onClose }: HelpDialogProps & { kind: 'password' | 'message' }) {
  const t = useText()
  const { language } = useLanguage()
  const { submit, isBusy, isDone, kept, problem } = useSubmission(async read => {
    const identifier = read('identifier')
    if (identifier.length < 3) throw new Error(t('Enter your email address.'))
    if (kind === 'password') return authService.requestPasswordReset({ identifier, language })
    const message = read('message')
    if (!message) throw new Error(t('Write what you need help with.'))
    return authService.contactAdmin({ identifier, message, language })
  })
  const state = isBusy ? 'sending' : kept || problem ? 'failed' : isDone ? 'sent' : undefined
  const outcome = {
    sending: t('On its way…'),
    sent:
      kind === 'password'
        ? t('If there is an account with this address, the link is in its mail.')
        : t('Your message has been sent.'),
    failed: kept || requestErrorText(problem, language, t('This did not work.')),
  }
  return (
    <form noValidate onSubmit={submit} className="mt-lg grid gap-lg">
      <FormField label={t('Email')}>
        <Input name="identifier" type="email" autoComplete="username" defaultValue={identifier} />
      </FormField>
      {kind === 'message' && (
        <FormField label={t('Message')}>
          <Textarea name="message" rows={4} maxLength={5000} />
        </FormField>
      )}
      {state && (
        <p role={state === 'failed' ? 'alert' : 'status'} className="flex items-center gap-md">
          <DeliveryAnimation state={state} />
          {outcome[state]}
        </p>
      )}
      <DialogFooter className="mt-0">
        {isDone ? (
          <Button type="button" onClick={onClose}>
            {t('Done')}
          </Button>
        ) : (
          <Button busy={isBusy}>{kind === 'password' ? t('Send the link') : t('Send the message')}</Button>
        )}
      </DialogFooter>
    </form>
  )
}
