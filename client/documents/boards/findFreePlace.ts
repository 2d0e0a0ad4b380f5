import type { WhiteboardElement } from '#common/documents/boards/records.ts'

type Box = Pick<WhiteboardElement, 'x' | 'y' | 'w' | 'h'>

const GAP = 20

export const overlap = (one: Box, other: Box) =>
  one.x < other.x + other.w && other.x < one.x + one.w && one.y < other.y + other.h && other.y < one.y + one.h

/**
 * Where something new lies in the part of the plane that is seen, without covering anything: beside what is there, or else
 * below. On a full plane it covers what lies in its own place.
 */
export function findFreePlace(
  { x, y, w, h }: Box,
  others: readonly Box[],
  seen: { left: number; top: number; width: number },
  plane: { width: number; height: number },
) {
  const first = {
    x: Math.max(0, Math.min(seen.left + x, plane.width - w)),
    y: Math.max(0, Math.min(seen.top + y, plane.height - h)),
  }
  const end = Math.min(seen.left + seen.width, plane.width)
  for (let top = first.y; top + h <= plane.height; top += h + GAP)
    for (let left = first.x; left === first.x || left + w <= end; left += w + GAP) {
      const box = { x: left, y: top, w, h }
      if (!others.some(other => overlap(box, other))) return { x: left, y: top }
    }
  return first
}
