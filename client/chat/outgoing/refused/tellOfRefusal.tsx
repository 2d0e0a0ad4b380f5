import { Link } from 'react-router'
import { messagePreview } from '#client/chat/message/messageCopyText.ts'
import { textIn, useText } from '#client/chat/outgoing/refused/copy.ts'
import type { KeptMessage } from '#client/chat/shared/outgoing/createDelivery.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'

/** Says that the server does not take what somebody has written, and leads there: by now they may be anywhere. */
export const tellOfRefusal = ({ bodyRich: body_rich, files: attachments }: KeptMessage, address: string) =>
  toast({
    variant: 'destructive',
    title: textIn()('Your message was not sent'),
    description: <bdi className="line-clamp-2">{messagePreview({ body_rich, attachments })}</bdi>,
    action: <ShowRefused address={address} />,
  })

function ShowRefused({ address }: { address: string }) {
  const t = useText()
  return (
    <ToastAction asChild>
      <Link to={address}>{t('Show')}</Link>
    </ToastAction>
  )
}
