import { expect, test } from 'vitest'
import { findSiteProblems, isSiteLink, isSitePicture } from '#common/website/findSiteProblems.ts'
import { canAddPage, type CustomSection } from '#common/website/siteContent.ts'
import { startingSite } from '#common/website/startingSite.ts'

test('the address of a new page is short, plain and free', () => {
  const can = (slug: string) => canAddPage(startingSite, slug)
  expect(['partners', 'a', `a${'-'.repeat(59)}`].map(can)).toEqual([true, true, true])
  const refused = ['2024', 'Partners', `a${'b'.repeat(60)}`, '', 'home', 'tour', 'a/b']
  expect(refused.map(can)).toEqual(refused.map(() => false))
})

test.for([
  ['', true, true],
  ['/pricing?plan=team#top', true, false],
  ['https://example.com/a.png', true, true],
  [`/uploads/${'a'.repeat(64)}`, true, true],
  ['board.webp', false, true],
  ['//example.com', false, false],
  ['/\\example.com', false, false],
  ['http://example.com', false, false],
  ['javascript:alert(1)', false, false],
] as const)('%s', ([address, isLink, isPicture]) => {
  expect([isSiteLink(address), isSitePicture(address)]).toEqual([isLink, isPicture])
})

const words = { en: 'Words', fa: 'واژه' }
const none = { en: '', fa: '' }
const section: CustomSection = {
  id: 'section-1',
  type: 'text',
  enabled: true,
  title: words,
  body: words,
  eyebrow: none,
  tone: 'plain',
  image: '',
  alt: none,
  buttonLabel: none,
  buttonHref: '',
  items: [],
}

test.for<[string, Partial<CustomSection>, string[]]>([
  ['is complete', {}, []],
  ['lacks Persian', { title: { en: 'Words', fa: ' ' } }, ['text']],
  ['is for English readers', { title: { en: 'Words', fa: '' }, body: { en: 'Words', fa: '' }, language: 'en' }, []],
  ['is for Turkish readers, in English', { language: 'tr' }, ['text']],
  ['is hidden and empty', { enabled: false, title: none, type: 'cta' }, []],
  ['is hidden, with a script', { enabled: false, buttonHref: 'javascript:alert(1)' }, ['link']],
  ['is a call without a button', { type: 'cta' }, ['button']],
  ['has a button that leads nowhere', { buttonLabel: words }, ['button']],
  ['has a button', { type: 'cta', buttonLabel: words, buttonHref: '/demo' }, []],
  ['shows a picture that is missing', { type: 'image' }, ['picture']],
  ['has a card without a title', { type: 'cards', items: [{ title: none, body: words }] }, ['cards']],
])('a section that %s', ([, change, reasons]) => {
  const content = { ...startingSite, pageLayouts: { home: [{ ...section, ...change }] } }
  expect(findSiteProblems(content).map(({ reason }) => reason)).toEqual(reasons)
})
