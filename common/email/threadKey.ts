/** Whether this can be the Message-ID of a mail. */
const isMessageId = (text: unknown): text is string =>
  typeof text === 'string' && text.length <= 998 && /^<[^<>@\s]+@[^<>@\s]+>$/.test(text)

interface Threaded {
  references?: readonly string[] | null
  inReplyTo?: string | null
  messageId?: string | null
}

/** The same for all mails of a conversation, or nothing if a mail does not say to which it belongs. */
export function messageThreadKey({ references, inReplyTo, messageId }: Threaded) {
  const candidates = [...(references ?? []).slice(0, 50), inReplyTo, messageId]
  // oxlint-disable-next-line no-control-regex
  const id = candidates.find(each => isMessageId(each) && !/[\u0000-\u001f\u007f"\\]/.test(each))
  return id ? `thread:${id}` : ''
}
