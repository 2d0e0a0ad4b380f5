import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import '#client/crm/messaging/messages.css'
import type { PortalMessage } from '#common/crm/messaging/functions.ts'

interface MessagesProps {
  /** `account`: whose conversation it belongs to, where there are several. */
  messages: (Pick<PortalMessage, 'id' | 'authorship' | 'body' | 'created_date'> & { account?: string })[]
  /** Who reads them: their own stand on the other side. */
  reader: PortalMessage['authorship']
  /** What their authors are called. */
  names: Record<PortalMessage['authorship'], string>
}

/** What was written, the oldest first. */
export function Messages({ messages, reader, names }: MessagesProps) {
  const { instant } = useCrmFormatters()
  return (
    <ol className="crm-messages">
      {messages.map(({ id, authorship, body, created_date, account }) => (
        <li key={id} data-own={authorship === reader || undefined}>
          <small>
            {names[authorship]} {account && <bdi>({account})</bdi>}{' '}
            <time dateTime={created_date}>{instant(created_date)}</time>
          </small>
          <p>{body}</p>
        </li>
      ))}
    </ol>
  )
}
