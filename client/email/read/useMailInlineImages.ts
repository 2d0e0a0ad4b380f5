import { useEffect, useEffectEvent, useMemo, useState } from 'react'
import { verifyInlineMailImage } from '#client/email/read/verifyMailPreviewBlob.ts'
import {
  MAIL_ATTACHMENT_PREVIEW_MAX_BYTES,
  MAIL_INLINE_IMAGE_TYPES,
  previewableMailAttachment,
} from '#common/email/read/mailFiles.ts'
import type { MailAttachment } from '#common/email/read/parsedMail.ts'
import { MAIL_IMAGE_MAX_PIXELS } from '#common/email/read/sniffImage.ts'

/** The pictures of a mail that may show among its words. */
export interface MailInlineImageSet {
  /** Where each lies on this page, by its content id. */
  images: ReadonlyMap<string, string>
  /** All that can be shown is there. */
  ready: boolean
  /** How large they are together. */
  pixels: number
}

export interface InlineImageSource {
  /** Of which mail these are. */
  identity?: string
  /** Nothing is fetched before. */
  ready?: boolean
  attachments?: readonly MailAttachment[]
  load?: (attachment: MailAttachment, signal: AbortSignal) => Promise<Blob>
}

const idOf = ({ inlineContentId, contentId }: MailAttachment) => inlineContentId || contentId || ''

/** What may show among the words: small pictures, each with an id of its own. */
function selectInlineImages(attachments: readonly MailAttachment[]) {
  const ids = attachments.map(idOf)
  let bytes = 0
  return attachments.filter(attachment => {
    const id = idOf(attachment)
    const file = previewableMailAttachment(attachment)
    if (!id || ids.indexOf(id) !== ids.lastIndexOf(id) || !file || !MAIL_INLINE_IMAGE_TYPES.includes(file.type)) return
    if (bytes + file.size > MAIL_ATTACHMENT_PREVIEW_MAX_BYTES) return
    bytes += file.size
    return true
  })
}

const nothing: MailInlineImageSet = { images: new Map(), ready: false, pixels: 0 }

/** The pictures that came with a mail, for as long as it is open. One that can not be shown leaves its words. */
export function useMailInlineImages({
  identity = '',
  ready = false,
  attachments,
  load,
}: InlineImageSource): MailInlineImageSet {
  const selected = useMemo(() => selectInlineImages(attachments ?? []), [attachments])
  const key = ready && load ? JSON.stringify([identity, selected]) : ''
  const [loaded, setLoaded] = useState<{ key: string; set: MailInlineImageSet }>()

  const fetchInto = useEffectEvent(async (images: Map<string, string>, signal: AbortSignal) => {
    let pixels = 0
    for (const attachment of selected) {
      try {
        const file = await verifyInlineMailImage(attachment, await load!({ ...attachment }, signal))
        if (signal.aborted) break
        if (pixels + file.pixels > MAIL_IMAGE_MAX_PIXELS) continue
        pixels += file.pixels
        images.set(idOf(attachment), URL.createObjectURL(file.blob))
      } catch {
        if (signal.aborted) break
      }
    }
    return { images, ready: true, pixels }
  })

  useEffect(() => {
    if (!key) return
    const controller = new AbortController()
    const { signal } = controller
    const images = new Map<string, string>()
    void fetchInto(images, signal).then(set => signal.aborted || setLoaded({ key, set }))
    return () => {
      controller.abort()
      for (const address of images.values()) URL.revokeObjectURL(address)
    }
  }, [key])

  return loaded?.key === key && key ? loaded.set : nothing
}
