import type { Language } from '#common/core/text/language.ts'

/** Turkish may be missing: the website then shows English. */
export type LocalizedText = Partial<Record<Language, string>> & { en: string; fa: string }

export interface SitePage {
  /** Published. */
  enabled: boolean
  title: LocalizedText
  body: LocalizedText
}

/** A section that the website knows how to draw. Its content stands elsewhere in the document, so removing it loses nothing. */
export interface BuiltinSection {
  id: string
  type: 'builtin'
  section: string
  enabled: boolean
}

export const customSectionTypes = ['text', 'image', 'cards', 'cta'] as const
export const sectionTones = ['plain', 'soft', 'violet'] as const
export const sectionLanguages = ['all', 'en', 'fa', 'tr'] as const

export interface SectionCard {
  title: LocalizedText
  body: LocalizedText
}

/** A section that somebody has written for one page. It holds plain words, never HTML. */
export interface CustomSection {
  id: string
  type: (typeof customSectionTypes)[number]
  enabled: boolean
  /** The language of the website that shows it. Without this all do. */
  language?: (typeof sectionLanguages)[number]
  title: LocalizedText
  body: LocalizedText
  eyebrow: LocalizedText
  tone: (typeof sectionTones)[number]
  image: string
  alt: LocalizedText
  buttonLabel: LocalizedText
  buttonHref: string
  items: SectionCard[]
}

export type SectionBlock = BuiltinSection | CustomSection

export const workflowTones = ['pink', 'purple', 'green', 'blue'] as const

/** How a team gets something done, from app to app. */
export interface TeamWorkflow {
  id: string
  enabled: boolean
  label: LocalizedText
  title: LocalizedText
  body: LocalizedText
  outcome: LocalizedText
  tone: (typeof workflowTones)[number]
  steps: { app: string; title: LocalizedText; body: LocalizedText }[]
}

/** One thing that an app does, with the part of a screenshot that shows it. */
export interface FeatureScene {
  id: string
  title: LocalizedText
  body: LocalizedText
  screenshot: string
  /** In percent of the picture: from the left, from the top, the width and the height. */
  focus: [left: number, top: number, width: number, height: number]
}

/** The page /product/<slug> about one of the apps. */
export interface WebsiteAppPage {
  slug: string
  enabled: boolean
  title: LocalizedText
  hero: LocalizedText
  short: LocalizedText
  screenshot: string
  connections: { app: string; body: LocalizedText }[]
  scenes: FeatureScene[]
  gettingStarted: LocalizedText[]
  views: {
    id: string
    title: LocalizedText
    headline: LocalizedText
    description: LocalizedText
    screenshot: string
  }[]
  bullets: LocalizedText[]
}

interface SiteCompany {
  id: string
  enabled: boolean
  name: LocalizedText
  url: string
  logo: string
}

interface SiteFounder {
  id: string
  enabled: boolean
  name: LocalizedText
  role: LocalizedText
  image: string
  fallbackImage?: string
}

/** All that the public website shows. */
export interface SiteContent {
  pages: Record<string, SitePage>
  /** A page that is not in here has its default layout. */
  pageLayouts?: Record<string, SectionBlock[]>
  /** Built-in sections that no page shows, whatever its own layout says. */
  hiddenSections: Record<string, boolean>
  stories: TeamWorkflow[]
  apps: WebsiteAppPage[]
  companies: SiteCompany[]
  founders: SiteFounder[]
}

/** The document, and the revision that the next one is based on. Nobody has saved one yet if that is empty. */
export interface SavedSite {
  content: SiteContent
  revision: string
}

/** How much of each there can be. */
export const siteLimits = { sections: 30, cards: 6, steps: 5, connections: 4, scenes: 6, gettingStarted: 5 }

/** The page of every app shares this layout. */
export const APP_PAGES_LAYOUT = 'product-detail'

const builtin = (section: string, id = section, enabled = true): BuiltinSection => ({
  id,
  type: 'builtin',
  section,
  enabled,
})
const layout = (...sections: string[]) => sections.map(section => builtin(section))

const DEFAULT_PAGE_LAYOUTS: Readonly<Record<string, readonly BuiltinSection[]>> = {
  home: layout('hero', 'companies', 'solutions', 'apps', 'trust', 'founders', 'pricing', 'final'),
  product: layout('apps', 'final'),
  [APP_PAGES_LAYOUT]: layout('intro', 'preview', 'setup', 'connections', 'final'),
  pricing: [builtin('intro'), builtin('planGuide', 'plan-guide'), ...layout('catalog', 'faqs', 'final')],
  demo: [builtin('demo'), builtin('workflow', 'workflow', false)],
  about: layout('content', 'founders'),
  security: layout('trust'),
  solutions: layout('solutions'),
  provider: layout('intro', 'model', 'branding', 'capabilities', 'onboarding', 'faqs', 'final'),
  orlek: layout('intro', 'capabilities', 'controls', 'pricing'),
  contact: layout('contact'),
  privacy: layout('content'),
  terms: layout('content'),
}

export const defaultLayoutOf = (page: string) => DEFAULT_PAGE_LAYOUTS[page] ?? layout('content')

export const layoutOf = (content: Pick<SiteContent, 'pageLayouts'>, page: string): readonly SectionBlock[] =>
  content.pageLayouts?.[page] ?? defaultLayoutOf(page)

/** The pages that every website has come first, and then the others by their address: the database keeps no order. */
export function pagesInOrder({ pages }: Pick<SiteContent, 'pages'>) {
  const known = Object.keys(DEFAULT_PAGE_LAYOUTS)
  const rankOf = (slug: string) => (known.includes(slug) ? known.indexOf(slug) : known.length)
  return Object.entries(pages).toSorted(([one], [other]) => rankOf(one) - rankOf(other) || (one < other ? -1 : 1))
}

/** These addresses lead elsewhere on the website. */
const takenAddresses = ['checkout', 'features', 'solutions', 'tour']

export const isPageAddress = (slug: string) => /^[a-z][a-z0-9-]{0,59}$/.test(slug)

export const canAddPage = (content: Pick<SiteContent, 'pages'>, slug: string) =>
  isPageAddress(slug) && !Object.hasOwn(content.pages, slug) && !takenAddresses.includes(slug)
