import type { ComposeContent, EmailAttachment } from '#common/email/compose/content.ts'

/** Whether a file stands among the words of a mail, or of what it quotes. */
export const isShownInText = (
  { content_id }: Pick<EmailAttachment, 'content_id'>,
  { html, quote }: Pick<ComposeContent, 'html' | 'quote'>,
) => !!content_id && `${html ?? ''} ${quote?.html ?? ''}`.includes(`cid:${content_id}`)
