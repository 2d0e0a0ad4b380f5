interface Press<Row> {
  row: Row
  isChosen: boolean
  /** The row that was pressed before, where somebody holds Shift: all until this one are meant. */
  from?: string
}

/** What is chosen of the rows that show after a press on one of them, and no more than `most`. */
export function pressRow<Row extends { id: string }>(
  selected: readonly Row[],
  shown: readonly Row[],
  { row, isChosen, from }: Press<Row>,
  most: number,
) {
  const ends = [from, row.id].map(id => shown.findIndex(each => each.id === id))
  const meant = ends.includes(-1) ? [row] : shown.slice(Math.min(...ends), Math.max(...ends) + 1)
  const others = selected.filter(({ id }) => !meant.some(each => each.id === id))
  return isChosen ? [...others, ...meant].slice(0, most) : others
}
