import { act, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { expect, test, vi } from 'vitest'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { findPageName, hasPage, preloadPage, registerPages } from '#client/core/navigation/pageRegistry.ts'

test.each([
  ['Chat', undefined, '/Chat'],
  ['ListView', { list_id: 'a b', tab: null, view: '', page: 0 }, '/ListView?list_id=a+b&page=0'],
  ['MyTasks?tab=today', { sort: 'due' }, '/MyTasks?tab=today&sort=due'],
  ['//example.com', undefined, '/example.com'],
])('the page %s with %o is at %s', (page, query, address) => {
  expect(createPageUrl(page, query)).toBe(address)
})

test('pages are known by the names of their files, in any case of letters', async () => {
  const load = vi.fn<() => Promise<{ default: () => null }>>(async () => ({ default: () => null }))
  registerPages({ '../tasks/pages/MyTasks.tsx': load })
  expect(['/mytasks/7?x=1', 'MyTasks', '/'].map(findPageName)).toEqual(['MyTasks', 'MyTasks', ''])
  expect([hasPage('MyTasks?tab=today'), hasPage('Missing')]).toEqual([true, false])
  await Promise.all([preloadPage('MyTasks'), preloadPage('/mytasks'), preloadPage('Missing')])
  expect(load).toHaveBeenCalledOnce()
})

test('a page that is on its way says so, and one that has failed loads when it is asked for again', async () => {
  const load = vi.fn<() => Promise<{ default: () => string }>>()
  load.mockRejectedValueOnce(new Error('no connection'))
  const Page = lazyPage(load, 'Page')
  await expect(Page.preload()).rejects.toThrow('no connection')

  let arrive = () => {}
  load.mockReturnValueOnce(new Promise(resolve => (arrive = () => resolve({ default: () => 'here' }))))
  void Page.preload()
  await act(async () => render(<Suspense fallback="waiting">{<Page />}</Suspense>))
  expect([screen.queryByText('waiting') !== null, document.documentElement.dataset.opening]).toEqual([true, 'true'])
  await act(async () => arrive())
  expect([screen.queryByText('here') !== null, document.documentElement.dataset.opening]).toEqual([true, undefined])
})
