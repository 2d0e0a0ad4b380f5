import type { LinkPreview } from '#common/chat/functions.ts'
import { readPageHead } from '#server/chat/links/readPageHead.ts'
import { drawInLine, openPicture } from '#server/core/files/openPicture.ts'
import { follow } from '#server/core/outside/follow.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

/** Twice the size in which they are shown, for sharp screens. */
const sizes = { image: { width: 240, height: 176 }, icon: { width: 80, height: 80 } }

/** The page as text, in the signs in which it is written. */
async function textOf(answer: Response) {
  const bytes = await answer.arrayBuffer()
  const charset = /charset\s*=\s*["']?([\w-]+)/i
  const beginning = new TextDecoder('latin1').decode(bytes.slice(0, 2048))
  const [, name] = charset.exec(answer.headers.get('content-type') ?? '') ?? charset.exec(beginning) ?? []
  try {
    return new TextDecoder(name).decode(bytes)
  } catch {
    return new TextDecoder().decode(bytes) // nobody knows these signs
  }
}

const isIconByName = (address: string) =>
  /favicon|apple-touch-icon|(^|[/_.-])logo($|[/_.-])/i.test(address.replace(/[?#].*/, ''))

/** A picture as a small one that holds itself, so that readers ask nobody else for it. */
async function shrink(person: string, bytes: ArrayBuffer, address: string) {
  const picture = await openPicture(person, Buffer.from(bytes), 16_000_000)
  const { width, height } = await picture.metadata()
  const isIcon = isIconByName(address) || Math.max(width, height) <= 192
  const small = await drawInLine(person, () =>
    picture
      .rotate()
      .resize({ ...sizes[isIcon ? 'icon' : 'image'], fit: isIcon ? 'inside' : 'cover', withoutEnlargement: isIcon })
      .webp({ quality: 75 })
      .toBuffer(),
  )
  return { isIcon, data: `data:image/webp;base64,${small.toString('base64')}` }
}

/** Asks a page that somebody has named what it is about. Fails where nobody answers, or not with a page. */
export async function readLinkPreview(
  person: string,
  address: string,
  fetch: typeof publicFetch,
): Promise<LinkPreview | null> {
  const signal = AbortSignal.timeout(10_000)
  const { answer, url } = await follow(new URL(address), 'text/html, image/*;q=0.8', fetch, signal)
  const type = answer.headers.get('content-type') ?? ''
  if (type.startsWith('image/')) {
    const { data } = await shrink(person, await answer.arrayBuffer(), url.pathname)
    return { image_url: data }
  }
  if (!/html/i.test(type)) return null
  const { title, site_name, description, image, icons } = readPageHead(await textOf(answer))
  const preview: LinkPreview = {
    title: title?.slice(0, 300),
    site_name: site_name?.slice(0, 100),
    description: description?.slice(0, 500),
  }
  for (const link of [image, ...icons.slice(0, 2)]) {
    if (!link) continue
    try {
      const found = await follow(new URL(link, url), 'image/*', fetch, signal)
      const { isIcon, data } = await shrink(person, await found.answer.arrayBuffer(), found.url.pathname)
      if (link === image && !isIcon) return { ...preview, image_url: data }
      return { ...preview, icon_url: data }
    } catch {
      // The next one may be there.
    }
  }
  return title ? preview : null
}
