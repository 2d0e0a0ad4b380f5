/** A new row may need so many frames until it is drawn. */
const PATIENCE = 30

/** Brings a space that somebody has just made into sight, with what lies in it, where the sidebar is longer than the window. */
export function showNewSpace(spaceId: string, patience = PATIENCE) {
  const contents = document.getElementById(`tree-${spaceId}`)
  if (contents) contents.parentElement!.scrollIntoView({ block: 'nearest' })
  else if (patience) requestAnimationFrame(() => showNewSpace(spaceId, patience - 1))
}
