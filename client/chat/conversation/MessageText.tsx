import { splitLinks } from '#client/chat/shared/splitLinks.ts'
import { parseMentions } from '#common/people/mentions.ts'

/** A message as it was written, with its links and those who are mentioned in it. */
export const MessageText = ({ body }: { body: string }) =>
  parseMentions(body).map((part, at) =>
    part.type === 'text' ? (
      <Linked key={at} text={part.value} />
    ) : (
      <bdi key={at} className="chat-mention">
        {part.prefix + part.label}
      </bdi>
    ),
  )

const Linked = ({ text }: { text: string }) =>
  splitLinks(text).map(({ text, address }, at) =>
    address ? (
      <a key={at} href={address} target="_blank" rel="noreferrer" dir="ltr" className="chat-message-inline-link">
        {text}
      </a>
    ) : (
      text
    ),
  )
