/** The keys that turn one text into another at its end, as a keyboard without a screen would have pressed them. */
export function keysBetween(before: string, after: string) {
  const [old, next] = [before.split(''), after.split('')] // as a field counts them when it deletes
  let same = 0
  while (same < old.length && old[same] === next[same]) same++
  const typed = next.slice(same).map(sign => (sign === '\n' ? 'Enter' : sign))
  return [...old.slice(same).map(() => 'Backspace'), ...typed]
}
