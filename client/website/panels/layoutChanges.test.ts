import { expect, test } from 'vitest'
import { addSection, canAdd, missingBuiltins, ownLayout, putBack } from '#client/website/panels/layoutChanges.ts'
import { layoutOf, type SiteContent } from '#common/website/siteContent.ts'
import { startingSite } from '#common/website/startingSite.ts'

const open = (): SiteContent => structuredClone(startingSite)
const idsOf = (site: SiteContent) => layoutOf(site, 'home').map(({ id }) => id)

test('the first change gives a page a layout of its own, and the other pages keep theirs', () => {
  const site = open()
  ownLayout(site, 'home')[0]!.enabled = false
  expect(layoutOf(site, 'home').map(({ enabled }) => enabled)).toEqual([false, ...Array<boolean>(7).fill(true)])
  expect(Object.keys(site.pageLayouts!)).toEqual(['home'])
  expect(layoutOf(open(), 'home')[0]!.enabled).toBe(true)
})

test('a built-in section that was removed can be added again, or put back where it was', () => {
  const site = open()
  const [hero] = ownLayout(site, 'home').splice(0, 1)
  const removed = { page: 'home', at: 0, block: hero! }
  expect(missingBuiltins(layoutOf(site, 'home'), 'home')).toEqual([hero])
  addSection(site, 'home', 'builtin:hero')
  expect(idsOf(site).at(-1)).toBe('hero')
  putBack(site, removed)
  expect(idsOf(site).filter(id => id === 'hero')).toHaveLength(1)

  const pricing = ownLayout(site, 'home').splice(5, 1)[0]!
  ownLayout(site, 'home').splice(0, 4)
  putBack(site, { page: 'home', at: 5, block: pricing })
  expect(idsOf(site).at(-1)).toBe('pricing')
})

test('a page has up to 30 sections', () => {
  const site = open()
  ownLayout(site, 'home').splice(0, 1)
  for (let count = 0; count < 40; count++) addSection(site, 'home', 'cards')
  const layout = layoutOf(site, 'home')
  expect(layout).toHaveLength(30)
  expect(layout.at(-1)).toMatchObject({ type: 'cards', enabled: false, items: [{ title: { en: '' } }] })
  expect(canAdd(layout, 'home', 'builtin:hero')).toBe(false)
})
