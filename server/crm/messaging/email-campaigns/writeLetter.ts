import type { Language } from '#common/core/text/language.ts'
import { letterDirection } from '#common/core/text/letterDirection.ts'
import type { CampaignBrand } from '#common/crm/messaging/email-campaigns/records.ts'
import { templateDirection } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import type { EmailTemplateContent } from '#common/crm/messaging/templates/records.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import { textIn } from '#server/crm/messaging/email-campaigns/copy.ts'

interface Written extends Pick<EmailTemplateContent, 'subject' | 'body' | 'locale'> {
  /** The body before names were put in. */
  template: string
  brand?: CampaignBrand | null
  /** Who writes, if there is no brand. */
  sender: string
  /** Where whoever reads it opts out, if that is marketing. */
  optOut?: string
}

export const languageOf = (locale: string): Language => {
  const [language = ''] = locale.toLowerCase().split('-')
  return language === 'fa' || language === 'tr' ? language : 'en'
}

const ADDRESS = /https?:\/\/[^\s<>"]*[^\s<>".,;:!?)\]'»”]/g

/** Addresses of pages lead there. */
function toHtmlLine(line: string) {
  let html = ''
  let end = 0
  for (const { 0: address, index } of line.matchAll(ADDRESS)) {
    html += `${escapeHtml(line.slice(end, index))}<a href="${escapeHtml(address)}">${escapeHtml(address)}</a>`
    end = index + address.length
  }
  return html + escapeHtml(line.slice(end))
}

/** Each line runs as its own letters do: not every mail program finds that out. */
function toHtml(text: string, usual: string, template = text) {
  const written = template.split('\n')
  const directionOf = (line: string, at: number) => templateDirection(written[at]) ?? letterDirection(line) ?? usual
  return text
    .split('\n')
    .map((line, at) => `<div dir="${directionOf(line, at)}">${toHtmlLine(line) || '<br>'}</div>`)
    .join('\n')
}

const QUIET = 'margin-top: 24px; font-size: 13px; color: #5d6169'

/** An email of a campaign: its text, then signature, brand and website, and at the end of marketing a way out of it. */
export function writeLetter({ subject, body, template, locale, brand, sender, optOut }: Written) {
  const language = languageOf(locale)
  const usual = language === 'fa' ? 'rtl' : 'ltr'
  const say = textIn(language)
  const ending = [brand?.signature, brand?.name, brand?.website].filter(Boolean).join('\n')
  const why = say('You get this email because you agreed to news from {0}.', brand?.name || sender)
  const parts = [
    toHtml(body, usual, template),
    ending && `<div style="margin-top: 24px">${toHtml(ending, usual)}</div>`,
    optOut &&
      `<div dir="${usual}" style="${QUIET}">${escapeHtml(why)} <a href="${escapeHtml(optOut)}" style="color: inherit">${say('Unsubscribe')}</a></div>`,
  ]
  return {
    subject,
    text: [body, ending, optOut && `${why}\n${say('Unsubscribe')}: ${optOut}`].filter(Boolean).join('\n\n'),
    html: `<div lang="${escapeHtml(locale)}" dir="${usual}">${parts.filter(Boolean).join('\n')}</div>`,
  }
}
