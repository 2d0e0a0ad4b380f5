import { isValidPageQuad, type PageQuad } from '#client/documents/scanner/pageQuad.ts'

/** How still a page is held in front of the camera. */
export interface LiveCorners {
  /** Where it was when it came to rest. */
  anchor: PageQuad | null
  corners: PageQuad | null
  frames: number
  ready: boolean
}

const STILL = 0.012
const ENOUGH_FRAMES = 4
const NEW_SHARE = 0.65

/** Takes the corners that the camera sees now. After four times in the same place the page can be taken. */
export function trackLiveCorners(previous: LiveCorners | null, detected: PageQuad | null): LiveCorners {
  if (!isValidPageQuad(detected)) return { anchor: null, corners: null, frames: 0, ready: false }
  const { anchor, corners, frames } = previous ?? {}
  const isStill =
    anchor && corners && detected.every(({ x, y }, at) => Math.hypot(x - anchor[at]!.x, y - anchor[at]!.y) <= STILL)
  if (!isStill) return { anchor: detected, corners: detected, frames: 1, ready: false }
  const between = (old: number, now: number) => old * (1 - NEW_SHARE) + now * NEW_SHARE
  const count = Math.min(ENOUGH_FRAMES, (frames ?? 0) + 1)
  return {
    anchor,
    corners: detected.map(({ x, y }, at) => ({
      x: between(corners[at]!.x, x),
      y: between(corners[at]!.y, y),
    })) as PageQuad,
    frames: count,
    ready: count >= ENOUGH_FRAMES,
  }
}
