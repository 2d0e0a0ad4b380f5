import { expect, test } from 'vitest'
import { isGlobalContextMenuExcluded } from '#client/shell/frame/isGlobalContextMenuExcluded.ts'

test.each([
  ['<p><b>words</b></p>', false],
  ['<button><b>press</b></button>', true],
  ['<a href="/"><b>go</b></a>', true],
  ['<a><b>nowhere</b></a>', false],
  ['<div contenteditable=""><b>write</b></div>', true],
  ['<div role="menuitem"><b>pick</b></div>', true],
  ['<div data-native-context-menu="true"><b>map</b></div>', true],
])('in %s a right click is left to the browser: %s', (html, isExcluded) => {
  document.body.innerHTML = html
  const target = document.querySelector('b')!
  expect(isGlobalContextMenuExcluded({ target })).toBe(isExcluded)
  expect(isGlobalContextMenuExcluded({ target: target.firstChild })).toBe(isExcluded)
  document.body.innerHTML = ''
})
