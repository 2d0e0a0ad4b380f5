import { expect, test } from 'vitest'
import { mergeSites, putAt } from '#client/website/mergeSites.ts'
import type { SiteContent } from '#common/website/siteContent.ts'
import { startingSite } from '#common/website/startingSite.ts'

const company = (id: string, name = id) => ({ id, enabled: true, name: { en: name, fa: name }, url: '', logo: '' })
const base: SiteContent = { ...startingSite, companies: ['a', 'b', 'c'].map(id => company(id)) }
const changed = (change: (site: SiteContent) => void) => {
  const site = structuredClone(base)
  change(site)
  return site
}
const namesOf = ({ companies }: SiteContent) => companies.map(({ name }) => name.en).join(' ')

test('what two people change in different places comes together', () => {
  const mine = changed(site => {
    site.pages.home!.title.en = 'Welcome'
    site.companies.push(company('mine'))
    site.companies.splice(0, 1)
  })
  const theirs = changed(site => {
    site.pages.home!.title.fa = 'خوش آمدید'
    site.pages.partners = { enabled: false, title: { en: 'Partners', fa: '' }, body: { en: '', fa: '' } }
    site.companies = [company('c'), company('theirs'), company('b', 'B'), company('a')]
  })
  const { content, clashes } = mergeSites(base, mine, theirs)
  expect(clashes).toEqual([])
  expect(content.pages.home!.title).toMatchObject({ en: 'Welcome', fa: 'خوش آمدید' })
  expect(Object.keys(content.pages)).toContain('partners')
  expect(namesOf(content)).toBe('c mine theirs B')
})

test('what one has removed and the other has changed stays', () => {
  const removed = changed(site => site.companies.splice(1, 1))
  const renamed = changed(site => (site.companies[1]!.name.en = 'B'))
  expect(namesOf(mergeSites(base, removed, renamed).content)).toBe('a B c')
  expect(namesOf(mergeSites(base, renamed, removed).content)).toBe('a B c')
})

test('what I have removed does not come back because the server names its fields in another order', () => {
  const removed = changed(site => site.companies.splice(1, 1))
  const theirs = changed(site => {
    site.companies = site.companies.map(({ id, ...rest }) => ({ ...rest, id }))
    site.pages.home!.enabled = true
  })
  expect(namesOf(mergeSites(base, removed, theirs).content)).toBe('a c')
})

test('where both say something else, mine stands until somebody takes theirs', () => {
  const mine = changed(site => (site.companies[1]!.name.en = 'Mine'))
  const theirs = changed(site => (site.companies[1]!.name.en = 'Theirs'))
  const { content, clashes } = mergeSites(base, mine, theirs)
  expect(clashes).toEqual([{ path: ['companies', 'b', 'name', 'en'], mine: 'Mine', theirs: 'Theirs' }])
  expect(namesOf(content)).toBe('a Mine c')
  putAt(content, clashes[0]!.path, clashes[0]!.theirs)
  expect(content).toEqual(theirs)
})
