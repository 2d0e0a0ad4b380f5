import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useText } from '#client/crm/messaging/channels/copy.ts'
import { readGatewayAddress } from '#client/crm/messaging/website-chat/data.ts'
import { websiteEmbedCode } from '#client/crm/messaging/website-chat/websiteEmbedCode.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What somebody pastes into their website, so that it shows the chat. */
export function EmbedCode({ gateway }: { gateway: RecordOf<'CrmChannel'> }) {
  const t = useText()
  const { answer } = useAnswer(() => readGatewayAddress({}))
  if (!answer) return null
  return (
    <>
      <FormField label={t('Website embed code')} hint={t('Paste it where the chat is to stand.')}>
        <Textarea
          readOnly
          dir="ltr"
          rows={5}
          className="max-h-[132px]"
          value={websiteEmbedCode(gateway, answer.address + gateway.id)}
          onFocus={event => event.currentTarget.select()}
        />
      </FormField>
      {!answer.address.startsWith('https:') && (
        <Notice>
          {t('This server has no encrypted address (HTTPS): browsers will not show the chat on a website.')}
        </Notice>
      )}
    </>
  )
}
