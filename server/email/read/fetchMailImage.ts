import { MAIL_INLINE_IMAGE_TYPES, MAIL_PREVIEW_TEXT_MAX_BYTES } from '#common/email/read/mailFiles.ts'
import { sniffImage } from '#common/email/read/sniffImage.ts'
import { typeOf } from '#server/core/files/fileType.ts'
import { drawInLine, openPicture } from '#server/core/files/openPicture.ts'
import { follow } from '#server/core/outside/follow.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'
import { imageGone } from '#server/email/read/errors.ts'

/** No wider than a mail is on a sharp screen. */
const MOST_WIDTH = 1440

/** Fetches a picture for this person that a mail takes from elsewhere, in a form that browsers show, and makes it smaller if it is large. */
export async function fetchMailImage(person: string, address: string, fetch: typeof publicFetch) {
  try {
    const { answer } = await follow(new URL(address), 'image/*', fetch, AbortSignal.timeout(10_000))
    const bytes = new Uint8Array(await answer.arrayBuffer())
    const found = sniffImage(bytes)
    if (found && bytes.length <= MAIL_PREVIEW_TEXT_MAX_BYTES && MAIL_INLINE_IMAGE_TYPES.includes(found.type))
      return { bytes, type: found.type }
    const source = Buffer.from(bytes)
    if (typeOf(source) === 'image/svg+xml') throw imageGone() // it can hold more than people see
    const picture = await openPicture(person, source, 16_000_000)
    const small = await drawInLine(person, () =>
      picture.rotate().resize({ width: MOST_WIDTH, withoutEnlargement: true }).webp().toBuffer(),
    )
    return { bytes: small, type: 'image/webp' }
  } catch {
    throw imageGone() // whoever has sent the mail may have taken it away
  }
}
