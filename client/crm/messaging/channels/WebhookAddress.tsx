import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useText } from '#client/crm/messaging/channels/copy.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

/** Where WhatsApp is to tell us what customers write: nothing comes before somebody has entered it there. */
export function WebhookAddress({ connection }: { connection: string }) {
  const t = useText()
  const workspaceId = useActiveWorkspaceId()
  return (
    <FormField
      label={t('Webhook address')}
      hint={t('Enter it at WhatsApp with the verify token, and subscribe to messages there.')}
    >
      <Input
        dir="ltr"
        readOnly
        value={`${window.location.origin}/api/crm/channels/${encodeURIComponent(workspaceId ?? '')}/${connection}`}
        onFocus={event => event.currentTarget.select()}
      />
    </FormField>
  )
}
