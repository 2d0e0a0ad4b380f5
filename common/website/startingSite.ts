import { APP_CATALOGUE } from '#common/access/apps.ts'
import type { LocalizedText, SiteContent, WebsiteAppPage } from '#common/website/siteContent.ts'

const titles: Record<string, LocalizedText> = {
  home: { en: 'Home', fa: 'خانه', tr: 'Ana sayfa' },
  product: { en: 'Product', fa: 'محصول', tr: 'Ürün' },
  pricing: { en: 'Pricing', fa: 'قیمت‌ها', tr: 'Fiyatlar' },
  demo: { en: 'Demo', fa: 'نمایش محصول', tr: 'Tanıtım' },
  about: { en: 'About us', fa: 'دربارهٔ ما', tr: 'Hakkımızda' },
  security: { en: 'Security', fa: 'امنیت', tr: 'Güvenlik' },
  solutions: { en: 'Solutions', fa: 'راهکارها', tr: 'Çözümler' },
  provider: { en: 'For providers', fa: 'برای ارائه‌دهندگان', tr: 'Sağlayıcılar için' },
  orlek: { en: 'Orlek', fa: 'اورلک', tr: 'Orlek' },
  contact: { en: 'Contact', fa: 'تماس', tr: 'İletişim' },
  privacy: { en: 'Privacy', fa: 'حریم خصوصی', tr: 'Gizlilik' },
  terms: { en: 'Terms', fa: 'شرایط استفاده', tr: 'Koşullar' },
}

const noWords = (): LocalizedText => ({ en: '', fa: '' })

/** The website calls the task manager by what is in it. */
const slugOf = (app: string) => (app === 'home' ? 'tasks' : app)
const ownApps = ['support', 'platformAdmin', 'bugReports']

const appPages = APP_CATALOGUE.filter(({ id }) => !ownApps.includes(id)).map((app): WebsiteAppPage => ({
  slug: slugOf(app.id),
  enabled: false,
  title: { en: app.label, fa: app.labelFa, tr: app.labelTr },
  hero: noWords(),
  short: { en: app.description, fa: app.descriptionFa, tr: app.descriptionTr },
  screenshot: '',
  connections: [],
  scenes: [],
  gettingStarted: [],
  views: [],
  bullets: [],
}))

/** What there is before anybody has written anything: nothing of it is published. */
export const startingSite: SiteContent = {
  pages: Object.fromEntries(
    Object.entries(titles).map(([page, title]) => [page, { enabled: false, title, body: noWords() }]),
  ),
  hiddenSections: {},
  stories: [],
  apps: appPages.toSorted((one, other) => Number(other.slug === 'tasks') - Number(one.slug === 'tasks')),
  companies: [],
  founders: [],
}
