/**
 * With the keyboard a card moves only to what is in sight as a whole. Before it is heard that somebody wants it in the next
 * column, this scrolls that there. It follows the arrow keys until the signal ends.
 */
export function showNextColumn(
  board: HTMLElement,
  findNext: (step: 1 | -1) => string | undefined,
  signal: AbortSignal,
) {
  const show = ({ key }: KeyboardEvent) => {
    if (key !== 'ArrowRight' && key !== 'ArrowLeft') return
    const isOnwards = (key === 'ArrowRight') === (getComputedStyle(board).direction === 'ltr')
    const id = findNext(isOnwards ? 1 : -1)
    const column = id && board.querySelector(`[data-rfd-droppable-id="${CSS.escape(id)}"]`)?.parentElement
    if (!column) return
    const [frame, place] = [board.getBoundingClientRect(), column.getBoundingClientRect()]
    const before = Math.min(0, place.left - frame.left)
    board.scrollLeft += before || Math.max(0, place.right - frame.left - board.clientWidth)
    // Browsers say so only with the next picture, which is too late.
    board.dispatchEvent(new Event('scroll'))
  }
  window.addEventListener('keydown', show, { capture: true, signal })
}
