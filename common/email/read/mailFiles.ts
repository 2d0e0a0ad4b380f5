import type { MailAttachment } from '#common/email/read/parsedMail.ts'
import { fileExtensionOf, fileKindOf } from '#common/files/fileKinds.ts'

/** Also what the pictures within one mail may weigh together. */
export const MAIL_ATTACHMENT_PREVIEW_MAX_BYTES = 7 * 2 ** 20
/** Also how large one picture from elsewhere may be. */
export const MAIL_PREVIEW_TEXT_MAX_BYTES = 2 * 2 ** 20

export type MailPreviewKind = 'image' | 'audio' | 'video' | 'text' | 'pdf'

const previewTypes: Record<MailPreviewKind, string[]> = {
  image: ['image/png', 'image/jpeg', 'image/gif', 'image/webp', 'image/bmp'],
  audio: 'mpeg mp4 aac wav x-wav ogg webm flac'.split(' ').map(type => `audio/${type}`),
  video: ['video/mp4', 'video/webm', 'video/ogg', 'video/quicktime'],
  text: ['text/plain', 'text/markdown', 'text/csv', 'text/calendar', 'application/json'],
  pdf: ['application/pdf'],
}
/** What is shown without the program that made it. */
export const MAIL_PREVIEW_TYPES = new Map(
  Object.entries(previewTypes).flatMap(([kind, types]) => types.map(type => [type, kind as MailPreviewKind])),
)

/** The pictures that show among the words of a mail. */
export const MAIL_INLINE_IMAGE_TYPES = previewTypes.image.filter(type => type !== 'image/bmp')

/** These may act when somebody opens them, so they are never shown. */
export const MAIL_BLOCKED_EXTENSIONS = 'svg svgz html htm xhtml xml js jsx mjs cjs exe com bat cmd sh ps1'.split(' ')

const programs = 'scr pif msi msp hta vbs vbe jse wsf wsh lnk reg jar apk app dmg iso'.split(' ')

/** Whether a file would run on the device of whoever saves it. XML does not: invoices come so. */
export function isActiveFile(filename: string, contentType: string) {
  const extension = fileExtensionOf(filename)
  if (extension === 'xml') return false
  return (
    [...MAIL_BLOCKED_EXTENSIONS, ...programs].includes(extension) ||
    /^(text|application)\/(html|xhtml\+xml|javascript|x-(msdownload|javascript|sh))|^image\/svg/i.test(contentType)
  )
}

export interface MailPreviewDescriptor {
  filename: string
  type: string
  kind: MailPreviewKind
  size: number
}

/** As what an attachment can be shown, if its name, type and size allow that. */
export function previewableMailAttachment(attachment?: MailAttachment): MailPreviewDescriptor | undefined {
  if (!attachment || attachment.blocked || attachment.available === false || attachment.canDownload === false) return
  const { filename, contentType, size } = attachment
  if (!filename || MAIL_BLOCKED_EXTENSIONS.includes(fileExtensionOf(filename))) return
  const type = String(contentType).trim().toLowerCase().split(';')[0]!.trim()
  const kind = MAIL_PREVIEW_TYPES.get(type)
  if (!kind || kind !== fileKindOf(filename, type)) return
  const most = kind === 'text' ? MAIL_PREVIEW_TEXT_MAX_BYTES : MAIL_ATTACHMENT_PREVIEW_MAX_BYTES
  if (Number.isInteger(size) && size >= 1 && size <= most) return { filename, type, kind, size }
}
