/** Adds a file, in the order in which all were chosen. What is not in that was there before. */
export function putInOrder<File extends { id: string }>(files: readonly File[], file: File, order: readonly string[]) {
  const others = files.filter(({ id }) => id !== file.id)
  const place = order.indexOf(file.id)
  const next = place < 0 ? -1 : others.findIndex(({ id }) => order.indexOf(id) > place)
  return next < 0 ? [...others, file] : [...others.slice(0, next), file, ...others.slice(next)]
}
