/** The buttons of a list in pages: the first, the last, and those around the one that shows. A gap names the page after it. */
export function clipPageList(pageCount: number, currentPage: number) {
  const all = Array.from({ length: pageCount }, (_, at) => at + 1)
  const shown =
    pageCount <= 5 ? all : all.filter(page => page === 1 || page === pageCount || Math.abs(page - currentPage) <= 1)
  return shown.flatMap((page, at): (number | `ellipsis-${number}`)[] =>
    at && page - shown[at - 1]! > 1 ? [`ellipsis-${page}`, page] : [page],
  )
}
