import type { Language } from '#common/core/text/language.ts'
import { type CustomSection, layoutOf, type LocalizedText, type SiteContent } from '#common/website/siteContent.ts'

/** What keeps the website from being saved. */
export interface SiteProblem {
  reason: 'text' | 'cards' | 'picture' | 'button' | 'link'
  /** The list in which the entry stands. Sections stand in the layout of a page. */
  list: 'sections' | 'apps' | 'companies' | 'founders'
  page?: string
  /** The id of the entry, or the slug of an app. */
  id: string
}

/** What comes from elsewhere comes by HTTPS, and no address runs a script. */
const isSecure = (address: string) => /^https:\/\/[^\s\\/?#]+([/?#][^\s\\]*)?$/i.test(address)

export const isSiteLink = (address: string) => !address || /^\/(?![/\\])[^\s\\]*$/.test(address) || isSecure(address)

/** A picture that was uploaded, one that the website brings along, or one from elsewhere. */
export const isSitePicture = (address: string) =>
  !address || /^\/uploads\/[\da-f]{64}$/.test(address) || /^\w[\w.-]*$/.test(address) || isSecure(address)

/** A section for all languages needs English and Persian. Who reads Turkish sees English where there is none. */
const languagesOf = ({ language = 'all' }: CustomSection): Language[] =>
  language === 'all' ? ['en', 'fa'] : [language]

function* problemsOf(section: CustomSection): Generator<SiteProblem['reason']> {
  const { type, title, body, image, buttonHref, buttonLabel, items } = section
  if (!isSiteLink(buttonHref)) yield 'link'
  if (!isSitePicture(image)) yield 'picture'
  if (!section.enabled) return // it may wait for its words
  const languages = languagesOf(section)
  const isSaid = (text: LocalizedText) => languages.every(language => text[language]?.trim())
  if (!isSaid(title) || (['text', 'image'].includes(type) && !isSaid(body))) yield 'text'
  if (type === 'image' && !image) yield 'picture'
  if (type === 'cards' && !(items.length && items.every(card => isSaid(card.title)))) yield 'cards'
  const hasButton = type === 'cta' || buttonHref || languages.some(language => buttonLabel[language]?.trim())
  if (hasButton && !(buttonHref && isSaid(buttonLabel))) yield 'button'
}

/** The editor tells of these before it saves, and the server takes nothing that has any. */
export function findSiteProblems(content: SiteContent): SiteProblem[] {
  const problems: SiteProblem[] = []
  for (const page of Object.keys(content.pageLayouts ?? {}))
    for (const section of layoutOf(content, page))
      if (section.type !== 'builtin')
        for (const reason of problemsOf(section)) problems.push({ reason, list: 'sections', page, id: section.id })
  const note = (list: 'apps' | 'companies' | 'founders', id: string, pictures: string[], link = '') => {
    if (!pictures.every(isSitePicture)) problems.push({ reason: 'picture', list, id })
    if (!isSiteLink(link)) problems.push({ reason: 'link', list, id })
  }
  for (const { slug, screenshot, scenes, views } of content.apps)
    note('apps', slug, [screenshot, ...[...scenes, ...views].map(shown => shown.screenshot)])
  for (const { id, logo, url } of content.companies) note('companies', id, [logo], url)
  for (const { id, image, fallbackImage = '' } of content.founders) note('founders', id, [image, fallbackImage])
  return problems
}
