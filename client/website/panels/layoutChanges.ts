import { noWords } from '#client/website/siteEditing.ts'
import {
  type BuiltinSection,
  type CustomSection,
  customSectionTypes,
  defaultLayoutOf,
  layoutOf,
  type SectionBlock,
  type SiteContent,
  siteLimits,
} from '#common/website/siteContent.ts'

/** What can be added to a page: a kind of section, or "builtin:" and a built-in one that the page has lost. */
export type Addition = CustomSection['type'] | `builtin:${string}`

/** A section that was removed, to be put back. */
export interface Removed {
  page: string
  at: number
  block: SectionBlock
}

/** The layout of a page to change. A page that nobody has arranged yet gets one of its own, and leaves its default. */
export function ownLayout(site: SiteContent, page: string) {
  site.pageLayouts ??= {}
  return (site.pageLayouts[page] ??= structuredClone([...layoutOf(site, page)]))
}

const hasBuiltin = (layout: readonly SectionBlock[], section: string) =>
  layout.some(block => block.type === 'builtin' && block.section === section)

export const missingBuiltins = (layout: readonly SectionBlock[], page: string): BuiltinSection[] =>
  defaultLayoutOf(page).filter(({ section }) => !hasBuiltin(layout, section))

export const canAdd = (layout: readonly SectionBlock[], page: string, addition: Addition) =>
  layout.length < siteLimits.sections &&
  (customSectionTypes.some(type => type === addition) ||
    missingBuiltins(layout, page).some(({ section }) => addition === `builtin:${section}`))

const newSection = (type: CustomSection['type']): CustomSection => ({
  id: `section-${crypto.randomUUID()}`,
  type,
  enabled: false,
  title: noWords(),
  body: noWords(),
  eyebrow: noWords(),
  tone: 'plain',
  image: '',
  alt: noWords(),
  buttonLabel: noWords(),
  buttonHref: '',
  items: type === 'cards' ? [{ title: noWords(), body: noWords() }] : [],
})

export function addSection(site: SiteContent, page: string, addition: Addition) {
  const layout = ownLayout(site, page)
  if (!canAdd(layout, page, addition)) return
  const builtin = missingBuiltins(layout, page).find(({ section }) => addition === `builtin:${section}`)
  layout.push(builtin ? { ...builtin, enabled: true } : newSection(addition as CustomSection['type']))
}

/** Where it was, or at the end if the page has become shorter. */
export function putBack(site: SiteContent, { page, at, block }: Removed) {
  const layout = ownLayout(site, page)
  if (!layout.some(({ id }) => id === block.id)) layout.splice(at, 0, block)
}
