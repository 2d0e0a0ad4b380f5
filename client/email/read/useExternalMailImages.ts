import { useEffect, useRef, useState } from 'react'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import type { MailInlineImageSet } from '#client/email/read/useMailInlineImages.ts'
import {
  MAIL_ATTACHMENT_PREVIEW_MAX_BYTES,
  MAIL_INLINE_IMAGE_TYPES,
  MAIL_PREVIEW_TEXT_MAX_BYTES,
} from '#common/email/read/mailFiles.ts'
import { MAIL_IMAGE_MAX_PIXELS, sniffImage } from '#common/email/read/sniffImage.ts'

/** Whether people are offered the pictures that a mail takes from elsewhere, or never see any. */
type ExternalImagePolicy = 'ASK' | 'BLOCK'

export interface ExternalImageSource {
  /** Of which mail these are. */
  identity?: string
  policy?: ExternalImagePolicy
  /** Where they lie. */
  addresses?: readonly string[]
  /** Lets the server fetch one, by its place among the addresses. */
  load?: (index: number, signal: AbortSignal) => Promise<Blob>
  /** The person may not read the mail any more. */
  onDenied?: () => void
}

/** So many are fetched at a time. */
const AT_ONCE = 4

interface Shown {
  identity: string
  state: 'loading' | 'loaded' | 'failed'
  images: Map<string, string>
}

/** The picture's type says how it is built, and it is small enough to be decoded. */
async function measure(blob: Blob) {
  if (blob.size > MAIL_PREVIEW_TEXT_MAX_BYTES || !MAIL_INLINE_IMAGE_TYPES.includes(blob.type)) return
  return sniffImage(new Uint8Array(await blob.arrayBuffer()), blob.type)
}

const none: ReadonlyMap<string, string> = new Map()

/**
 * Pictures that lie elsewhere, once somebody has asked for them: whoever sent the mail may learn from it that it was read. The
 * answer counts for this mail and as long as it is open. Pictures that nobody has any more leave their words.
 */
export function useExternalMailImages(
  { identity = '', policy = 'BLOCK', addresses = [], load, onDenied }: ExternalImageSource,
  inline: MailInlineImageSet,
) {
  const [last, setLast] = useState<Shown>()
  const running = useRef<AbortController>(undefined)
  useEffect(() => () => running.current?.abort(), [identity])
  const shown = last?.identity === identity ? last : undefined

  async function show() {
    const controller = (running.current = new AbortController())
    const { signal } = controller
    const images = new Map<string, string>()
    signal.addEventListener('abort', () => {
      for (const address of images.values()) URL.revokeObjectURL(address)
    })
    setLast({ identity, images, state: 'loading' })
    let [bytes, { pixels }] = [0, inline]
    const waiting = [...addresses.entries()]

    async function loadNext(): Promise<void> {
      const [index, address] = waiting.shift() ?? []
      if (index === undefined || signal.aborted) return
      try {
        const blob = await load!(index, signal)
        const picture = await measure(blob)
        if (signal.aborted) return
        const hasRoom = bytes + blob.size <= MAIL_ATTACHMENT_PREVIEW_MAX_BYTES
        if (picture && hasRoom && pixels + picture.pixels <= MAIL_IMAGE_MAX_PIXELS) {
          bytes += blob.size
          pixels += picture.pixels
          images.set(address!, URL.createObjectURL(blob))
        }
      } catch (error) {
        if (signal.aborted) return
        if (isRefusedAccess(error)) {
          hide()
          onDenied?.()
        }
      }
      return loadNext()
    }
    await Promise.all(Array.from({ length: AT_ONCE }, loadNext))
    if (!signal.aborted) setLast({ identity, images, state: images.size ? 'loaded' : 'failed' })
  }

  function hide() {
    running.current?.abort()
    setLast(undefined)
  }

  return {
    images: shown?.state === 'loaded' ? shown.images : none,
    available: policy === 'ASK' && !!load && addresses.length > 0,
    /** Those that came with the mail are there first, and leave room for more. */
    canLoad: inline.ready && inline.pixels < MAIL_IMAGE_MAX_PIXELS && shown?.state !== 'loading',
    state: shown?.state,
    show,
    hide,
  }
}
