/** Takes one out of its place, and puts it where another stands now. One from elsewhere comes before that one. */
export function putAt(ids: readonly string[], moved: string, target: string) {
  const place = ids.indexOf(target)
  return place < 0 ? [...ids] : ids.filter(id => id !== moved).toSpliced(place, 0, moved)
}

/** Where in a row of neighbours something lands that is dropped on one of them: see `putAt`. */
export function landingSide(neighbours: readonly { id: string }[], dragged: string, target: string) {
  const place = (id: string) => neighbours.findIndex(each => each.id === id)
  return place(dragged) >= 0 && place(dragged) < place(target) ? 'after' : 'before'
}
