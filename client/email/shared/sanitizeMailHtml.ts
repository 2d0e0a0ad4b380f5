import type { DOMPurify } from 'dompurify'
import { mailError } from '#client/email/read/errors.ts'
import { cleanHtml } from '#client/ui/text/cleanHtml.ts'
import { isMailContentId, isOwnContentId } from '#common/email/read/contentIds.ts'

/** The longest formatted text of a mail. */
export const MAIL_HTML_MAX_CHARS = 262_144
const MAIL_TEXT_MAX_CHARS = 100_000

const list = (names: string) => names.split(' ')

const rules = {
  ALLOWED_TAGS: list(
    'a b strong i em u s strike p br div span blockquote pre code ul ol li h1 h2 h3 h4 h5 h6 table thead tbody tfoot tr td th hr img',
  ),
  ALLOWED_ATTR: list('href title alt dir colspan rowspan src style'),
  ALLOW_ARIA_ATTR: false,
  ALLOW_DATA_ATTR: false,
}

/** All that a style may say: whether blanks and tabs count, as between columns. */
const spacing = /^white-space: (pre-wrap(; tab-size: 16)?|normal)$/

export interface MailImages {
  /** The pictures that came with the mail: by content id, where each lies on this page ("blob:…"). */
  inlineImages?: ReadonlyMap<string, string>
  /** The same for pictures from elsewhere, by their address. */
  remoteImages?: ReadonlyMap<string, string>
  /** Pictures that somebody has put into a mail here keep their place in it, also while they load. */
  preserveCid?: boolean
  /** For whoever reads the mail: a link that names one place and leads to another says so. */
  showHosts?: boolean
}

const parse = (html: string) => {
  const holder = document.createElement('template') // nothing loads or runs in it
  holder.innerHTML = html
  return holder
}

const isMailLink = (address: string) => {
  const url = URL.canParse(address) ? new URL(address) : undefined
  return !!url && ['https:', 'http:', 'mailto:'].includes(url.protocol) && !url.username && !url.password
}

const idsOf = (images: MailImages['inlineImages'] = new Map()) =>
  new Map([...images].map(([id, address]) => [address, id]))

const withoutWww = (host: string) => host.toLowerCase().replace(/^www\./, '')

/** Of a link that calls itself by the name of another site, people see where it really leads. */
function tellHost(link: HTMLAnchorElement, { protocol, host, href }: URL) {
  link.title = href
  const [, named] = /^\s*(?:https?:\/\/)?((?:[\p{L}\d-]+\.)+\p{L}{2,})(?:[/:?#\s]|$)/iu.exec(link.textContent) ?? []
  if (protocol !== 'mailto:' && named && withoutWww(named) !== withoutWww(host)) link.dataset.host = host
}

/**
 * What strangers have written, as the small and harmless part of it that shows here. The page asks nobody for a picture: each is
 * one that has been fetched and checked before, or the words that stand for it.
 */
export function sanitizeMailHtml(html: unknown, images: MailImages = {}) {
  if (typeof html !== 'string' || html.length > MAIL_HTML_MAX_CHARS) return ''
  const { inlineImages, remoteImages, preserveCid, showHosts } = images
  const ids = idsOf(inlineImages)

  /** Where the picture lies on this page, or for one of our own that is still to come, its id. */
  function findPicture(picture: Element) {
    const source = picture.getAttribute('src') ?? ''
    const own = preserveCid && picture.getAttribute('data-native-mail-cid')
    // Where somebody writes, it has the address by now that it was given here.
    const id = isOwnContentId(own) ? own : source.startsWith('cid:') ? source.slice(4) : ids.get(source)
    if (!isMailContentId(id)) return { address: URL.canParse(source) && remoteImages?.get(new URL(source).href) }
    return { address: inlineImages?.get(id), id: preserveCid && isOwnContentId(id) ? id : undefined }
  }
  const found: ReturnType<typeof findPicture>[] = []
  const equip = (cleaner: DOMPurify) => {
    cleaner.addHook('uponSanitizeAttribute', (_, attribute) => {
      if (attribute.attrName === 'style') attribute.keepAttr = spacing.test(attribute.attrValue)
    })
    cleaner.addHook('beforeSanitizeAttributes', element => {
      if (element.nodeName !== 'IMG') return
      // Only what is said here of a picture comes through.
      element.setAttribute('src', `cid:${found.push(findPicture(element)) - 1}`)
    })
  }
  const holder = parse(cleanHtml(html, rules, equip))
  for (const link of holder.content.querySelectorAll('a')) {
    const address = link.getAttribute('href') ?? ''
    if (!isMailLink(address)) {
      for (const name of ['href', 'target', 'rel']) link.removeAttribute(name)
      continue
    }
    Object.assign(link, { target: '_blank', rel: 'noopener noreferrer' })
    if (showHosts) tellHost(link, new URL(address))
  }
  for (const picture of holder.content.querySelectorAll('img')) {
    const { address, id } = found[Number(picture.getAttribute('src')?.slice(4))] ?? {}
    if (address) picture.src = address
    else picture.removeAttribute('src')
    // Also beside an address, which nobody knows any more while the next picture loads.
    if (id) picture.dataset.nativeMailCid = id
    if (address || id) continue
    const words = document.createElement('span')
    words.textContent = picture.alt
    picture.replaceWith(words)
  }
  return holder.innerHTML
}

/** What an editor hands on is kept as it is, or not at all: an empty text would take the whole mail with it. */
function refuseLongHtml(html: string) {
  if (html.length > MAIL_HTML_MAX_CHARS) throw mailError('EMAIL_TOO_LONG')
  return html
}

/** The form in which a mail is kept and sent: its pictures are named by the ids of its files. */
export function toCidHtml(html: string, inlineImages: ReadonlyMap<string, string> = new Map()) {
  const holder = parse(sanitizeMailHtml(refuseLongHtml(html), { inlineImages, preserveCid: true }))
  const ids = idsOf(inlineImages)
  for (const picture of holder.content.querySelectorAll('img')) {
    const id = ids.get(picture.getAttribute('src') ?? '') ?? picture.dataset.nativeMailCid
    if (id) picture.setAttribute('src', `cid:${id}`)
    delete picture.dataset.nativeMailCid
  }
  return refuseLongHtml(holder.innerHTML)
}

export function mailHtmlToText(html: string) {
  const { content } = parse(sanitizeMailHtml(html))
  for (const gap of content.querySelectorAll('br')) gap.replaceWith('\n')
  for (const cell of content.querySelectorAll('td + td, td + th, th + td, th + th')) cell.before(' ')
  for (const block of content.querySelectorAll(
    'p, div, blockquote, pre, ul, ol, li, h1, h2, h3, h4, h5, h6, table, tr',
  )) {
    // The first line that somebody writes has no paragraph around it.
    if (/\S[^\S\n]*$/.test(block.previousSibling?.textContent ?? '')) block.before('\n')
    if (!block.matches('ul, ol, table')) block.append('\n')
  }
  return content.textContent
    .replace(/\n{3,}/g, '\n\n')
    .trim()
    .slice(0, MAIL_TEXT_MAX_CHARS)
}

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '\n': '<br>' }

export const textToMailHtml = (text = '') => `<p>${text.replace(/[&<>\n]/g, sign => signs[sign]!)}</p>`
