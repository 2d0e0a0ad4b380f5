/** So many people a list can show at once. */
export const PAGE_SIZES = [10, 20, 50] as const

/** Whatever else is stored counts as no choice. */
export const readPageSize = (stored: unknown) => PAGE_SIZES.find(size => size === Number(stored))

/** What a page of a list shows. Where people have left the list, and the page with them, that is the last one. */
export function pageOf<Row>(all: readonly Row[], wanted: number, size: number) {
  const page = Math.min(wanted, Math.max(1, Math.ceil(all.length / size)))
  return { page, rows: all.slice((page - 1) * size, page * size) }
}
