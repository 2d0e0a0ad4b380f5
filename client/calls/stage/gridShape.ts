const MOST_COLUMNS = 6
const LEAST_WIDTH = 150
const GAP = 8

/** In how many columns so many faces are largest. `place` is the shape of the place that each then has: its width by its height. */
export function gridShape(count: number, { width, height }: { width: number; height: number }) {
  const most = Math.max(1, Math.min(count, MOST_COLUMNS, Math.floor(width / LEAST_WIDTH)))
  let best = { columns: Math.min(3, count), size: 0 }
  for (let columns = 1; width && height && columns <= most; columns++) {
    const rows = Math.ceil(count / columns)
    const tile = (width - GAP * (columns - 1)) / columns
    const room = (height - GAP * (rows - 1)) / rows
    const size = Math.min(tile, (Math.max(1, room) * 16) / 9)
    if (size >= best.size) best = { columns, size }
  }
  const columns = count === 4 && width >= 2 * LEAST_WIDTH ? 2 : Math.max(1, best.columns)
  const rows = Math.ceil(count / columns)
  const place = (width - GAP * (columns - 1)) / columns / ((height - GAP * (rows - 1)) / rows)
  return { columns, rows, place }
}
