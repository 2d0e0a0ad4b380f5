import { cleanHtml } from '#client/ui/text/cleanHtml.ts'

const rules = {
  ALLOWED_TAGS: 'p div br h1 h2 h3 strong b em i u s ul ol li blockquote a'.split(' '),
  ALLOWED_ATTR: ['href', 'rel'],
  ALLOW_DATA_ATTR: false,
}

/** What a description may hold: words with little more than their form. */
export const sanitizeDocumentDescription = (html: string | null | undefined) => cleanHtml(html, rules)
