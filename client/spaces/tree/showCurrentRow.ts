/** Rows far from the window are drawn when they come near: so many frames that may take. */
const PATIENCE = 30

const isInSight = (row: Element, area: Element) => {
  const [shown, all] = [row.getBoundingClientRect(), area.getBoundingClientRect()]
  return shown.bottom > all.top && shown.top < all.bottom
}

/**
 * Brings the row of the open page into sight where the sidebar is longer than the window. `around` are the places in which it lies,
 * the nearest first. A row that is in sight stays where it is: somebody may have just chosen it.
 */
export function showCurrentRow(around: readonly (string | null | undefined)[]) {
  const sidebar = document.querySelector('.rd-os-sidebar')
  if (!sidebar) return
  let left = PATIENCE
  let frame = requestAnimationFrame(look)
  function look() {
    const row = sidebar!.querySelector('[aria-current="page"]')
    const place = around.flatMap(id => document.getElementById(`tree-${id}`) ?? [])[0]
    if (row && !isInSight(row, sidebar!)) row.scrollIntoView({ block: 'center' })
    if (row || !left--) return
    if (place && !isInSight(place, sidebar!)) place.scrollIntoView({ block: 'start' })
    frame = requestAnimationFrame(look)
  }
  return () => cancelAnimationFrame(frame)
}
