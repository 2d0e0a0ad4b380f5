import createDOMPurify, { type Config, type DOMPurify } from 'dompurify'
import { letterDirection } from '#common/core/text/letterDirection.ts'

const usualRules: Config = {
  USE_PROFILES: { html: true },
  // They could lie over the page, or ask for a password in our name.
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea', 'dialog'],
  FORBID_ATTR: ['style', 'class', 'id', 'name'],
  ALLOW_DATA_ATTR: false,
}

const blocks = ':is(p, div, h1, h2, h3, h4, h5, h6, ul, ol, blockquote, td, th):is(:not([dir]), [dir=auto])'

/** Links leave the page open, and each paragraph and list runs as its own language does. */
export function tidyHtml(root: ParentNode) {
  for (const link of root.querySelectorAll<HTMLAnchorElement>('a[href]:not([rel][target])'))
    Object.assign(link, { rel: 'noopener noreferrer', target: '_blank' })
  for (const block of root.querySelectorAll<HTMLElement>(blocks)) {
    // Without letters it goes on like what is around it: browsers would take it for English, and a bullet jump once somebody writes.
    const hasLetters = !!letterDirection(block.textContent)
    if (hasLetters === block.hasAttribute('dir')) continue // at each key, browsers would lay out anew what is set again
    if (hasLetters) block.dir = 'auto'
    else block.removeAttribute('dir')
  }
  // Browsers make lists within paragraphs, which leaves one before and one after.
  for (const gap of root.querySelectorAll('p:empty')) gap.remove()
}

/**
 * HTML without anything that acts, or that could pass for a part of ours. All HTML that was not written by us goes through it in
 * the browser that shows it, wherever it has been cleaned before. `rules` take the place of the usual ones, and `equip` can add
 * hooks, which count for this one call.
 */
export function cleanHtml(html: string | null | undefined, rules = usualRules, equip?: (cleaner: DOMPurify) => void) {
  if (!html) return ''
  const cleaner = createDOMPurify(window)
  equip?.(cleaner)
  const content = cleaner.sanitize(html, { ...rules, RETURN_DOM_FRAGMENT: true })
  const holder = document.createElement('template')
  holder.content.append(content ?? '')
  tidyHtml(holder.content)
  return holder.innerHTML
}
