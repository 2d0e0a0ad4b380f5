/** So many people a list can show at once. */
export const PAGE_SIZES = [10, 20, 50] as const

/** Whatever else is stored counts as no choice. */
export const readPageSize = (stored: unknown) => PAGE_SIZES.find(size => size === Number(stored))
