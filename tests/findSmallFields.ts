import type { Page } from 'playwright-core'

/** Fields into which a phone zooms when somebody begins to write, and leaves the page so. */
export const findSmallFields = (page: Page) =>
  page
    .locator('input:not([type=checkbox], [type=radio], [type=range], [type=file]), textarea, [contenteditable=true]')
    .evaluateAll(fields =>
      fields
        .filter(field => field.checkVisibility() && parseFloat(getComputedStyle(field).fontSize) < 16)
        .map(field => `small letters: ${field.outerHTML.slice(0, 200)}`),
    )
