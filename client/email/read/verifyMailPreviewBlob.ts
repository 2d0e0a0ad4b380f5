import { mailError } from '#client/email/read/errors.ts'
import {
  MAIL_INLINE_IMAGE_TYPES,
  type MailPreviewDescriptor,
  previewableMailAttachment,
} from '#common/email/read/mailFiles.ts'
import type { MailAttachment } from '#common/email/read/parsedMail.ts'
import { sniffImage } from '#common/email/read/sniffImage.ts'
import { isPdfBytes } from '#common/files/fileKinds.ts'

export interface VerifiedMailFile extends MailPreviewDescriptor {
  blob: Blob
  /** Of a picture. */
  pixels: number
}

/** The fetched file, if it is what the mail says of it, and nothing that a decoder should not see. */
export async function verifyMailPreviewBlob(attachment: MailAttachment, blob: unknown): Promise<VerifiedMailFile> {
  const file = previewableMailAttachment(attachment)
  if (!file || !(blob instanceof Blob) || blob.size !== file.size) throw mailError('EMAIL_ATTACHMENT_CHANGED')
  const { kind, type } = file
  if (kind === 'pdf' && !isPdfBytes(await blob.slice(0, 24).arrayBuffer())) throw mailError('EMAIL_ATTACHMENT_CHANGED')
  const picture = kind === 'image' ? sniffImage(new Uint8Array(await blob.arrayBuffer()), type) : undefined
  if (kind === 'image' && !picture) throw mailError('EMAIL_IMAGE_PREVIEW_UNAVAILABLE')
  return { ...file, pixels: picture?.pixels ?? 0, blob: new Blob([blob], { type }) }
}

/** The same for a picture that shows among the words. */
export async function verifyInlineMailImage(attachment: MailAttachment, blob: unknown) {
  const file = await verifyMailPreviewBlob(attachment, blob)
  if (!MAIL_INLINE_IMAGE_TYPES.includes(file.type)) throw mailError('EMAIL_INLINE_IMAGE_UNAVAILABLE')
  return file
}
