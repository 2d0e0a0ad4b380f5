import { parseMentions } from '#common/people/mentions.ts'

/** A message as it was written, with those who are mentioned in it. */
export const MessageText = ({ body }: { body: string }) =>
  parseMentions(body).map((part, at) =>
    part.type === 'text' ? (
      part.value
    ) : (
      <bdi key={at} className="chat-mention">
        {part.prefix + part.label}
      </bdi>
    ),
  )
