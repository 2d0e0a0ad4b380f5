/*
 * Runs `tidyHtml` twice on the same field, with one block changed in between.
 */
import { expect, test } from 'vitest'
import { tidyHtml } from '#client/ui/text/cleanHtml.ts'

test('while somebody writes, only the block changes whose direction does', () => {
  const field = document.createElement('div')
  field.innerHTML = '<h1>Boats</h1><h2>قایق</h2><h3>1</h3>'
  tidyHtml(field)
  expect([...field.children].map(block => block.getAttribute('dir'))).toEqual(['auto', 'auto', null])

  // Observes only from here, so what the first pass has set is not counted.
  const observer = new MutationObserver(() => {})
  observer.observe(field, { attributes: true, subtree: true })
  field.lastElementChild!.textContent = '1 boat'
  tidyHtml(field)
  // `takeRecords` hands over what is queued at once, without waiting for the callback.
  expect(observer.takeRecords().map(({ target }) => target)).toEqual([field.lastElementChild])
})
