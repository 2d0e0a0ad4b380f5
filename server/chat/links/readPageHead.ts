/** What a page says of itself stands at its beginning. */
const MOST_SIGNS = 1_000_000
/** Of these so many belong to what we look for, and so many to one thing: whoever writes more holds others up. */
const MOST_READ = 200_000
const heads = /<((?:meta|link|title|body)\b[^<]{0,10000})/gi

interface PageHead {
  title?: string
  site_name?: string
  description?: string
  image?: string
  /** The best one first. */
  icons: string[]
}

const named: Record<string, string> = {
  amp: '&',
  lt: '<',
  gt: '>',
  quot: '"',
  apos: "'",
  nbsp: ' ',
  zwnj: '\u200C',
  ndash: '–',
  mdash: '—',
  hellip: '…',
  middot: '·',
  bull: '•',
  laquo: '«',
  raquo: '»',
  lsquo: '‘',
  rsquo: '’',
  ldquo: '“',
  rdquo: '”',
}

function characterOf(sign: string, name: string) {
  if (!name.startsWith('#')) return named[name] ?? sign
  const code = /^#x/i.test(name) ? parseInt(name.slice(2), 16) : Number(name.slice(1))
  return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : ''
}

const plain = (text: string) =>
  text
    .replace(/&(#\d{1,7}|#x[\da-f]{1,6}|[a-z]{2,6});/gi, characterOf)
    .replace(/\s+/g, ' ')
    .trim()

// Each attribute begins where a word begins, so that a long page without any is read as quickly.
const attributes = /(?<![\w:-])([\w:-]+)\s*=\s*(?:"([^"]*)"|'([^']*)'|([^\s"'>]+))/g

function attributesOf(tag: string) {
  const found = [...tag.matchAll(attributes)]
  return Object.fromEntries(found.map(([, name, ...values]) => [name!.toLowerCase(), plain(values.join(''))]))
}

/** What a page says of itself above its text. Names that it does not know are left out, and so is what is empty. */
export function readPageHead(page: string): PageHead {
  const said = new Map<string, string>()
  const icons: { address: string; isLarge: boolean }[] = []
  let read = 0
  for (const [, part = ''] of page.slice(0, MOST_SIGNS).matchAll(heads)) {
    const tag = part.slice(0, 5)
    read += part.length
    if (/body/i.test(tag) || read > MOST_READ) break
    if (/title/i.test(tag) && !said.has('title')) said.set('title', plain(part.slice(part.indexOf('>') + 1)))
    if (/meta/i.test(tag)) {
      const { property, name = property, content } = attributesOf(part)
      if (name && content && !said.has(name.toLowerCase())) said.set(name.toLowerCase(), content)
    }
    if (/link/i.test(tag)) {
      const { rel = '', href } = attributesOf(part)
      if (href && /(^|\s)(icon|apple-touch-icon)\b/i.test(rel))
        icons.push({ address: href, isLarge: /apple/i.test(rel) })
    }
  }
  const first = (...names: string[]) => names.map(name => said.get(name)).find(Boolean)
  return {
    title: first('og:title', 'twitter:title', 'title'),
    site_name: first('og:site_name', 'application-name'),
    description: first('og:description', 'twitter:description', 'description'),
    image: first('og:image:secure_url', 'og:image', 'og:image:url', 'twitter:image', 'twitter:image:src'),
    icons: icons.toSorted((a, b) => Number(b.isLarge) - Number(a.isLarge)).map(({ address }) => address),
  }
}
