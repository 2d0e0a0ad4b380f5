import { notificationSettingsService } from '#client/account/notifications/notificationSettingsService.ts'
import { ContactDialog } from '#client/account/security/ContactDialog.tsx'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import type { NotificationSettingsResponse } from '#common/notifications/settings.ts'

interface SmsPhoneVerificationDialogProps {
  open: boolean
  onOpenChange: (isOpen: boolean) => void
  initialPhone?: string
  /** Gets the settings as they are with the number. The dialog waits for it before it closes. */
  onVerified: (answer: NotificationSettingsResponse) => unknown
}

/** Lets people show that text messages to a mobile number reach them. That alone turns no notification on. */
export function SmsPhoneVerificationDialog(props: SmsPhoneVerificationDialogProps) {
  const { open, onOpenChange, initialPhone, onVerified } = props
  if (!open) return null
  return (
    <ContactDialog
      key={initialPhone}
      channel="sms"
      known={initialPhone}
      request={async phone => {
        const answer = await notificationSettingsService.requestSmsVerification(phone)
        if (!('alreadyVerified' in answer)) return { ...answer, maskedDestination: answer.maskedPhone }
        await onVerified(answer.settings)
      }}
      verify={async ({ challenge_token, code }) => {
        const answer = await notificationSettingsService.verifySmsPhone(challenge_token, code)
        return () => {
          dispatchAppEvent('ririda:contact-verification-changed', null)
          return onVerified(answer)
        }
      }}
      onClose={() => onOpenChange(false)}
    />
  )
}
