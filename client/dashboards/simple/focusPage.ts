/** The `ref` of a page that takes the place of another, whose buttons are gone: the keyboard goes on from its beginning. */
export const focusPage = (page: HTMLElement | null) => page?.focus({ preventScroll: true })
