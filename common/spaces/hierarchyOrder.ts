import { byName } from '#common/core/byName.ts'

interface Placed {
  sidebar_order?: number | null
  order?: number | null
  position?: number | null
  name?: string | null
  title?: string | null
}

function placeOf({ sidebar_order, order, position }: Placed) {
  const place = Number(sidebar_order ?? order ?? position ?? NaN)
  return Number.isFinite(place) ? place : Number.MAX_SAFE_INTEGER
}

/** Spaces, folders and lists always stand as people have put them, and what nobody has put anywhere follows by name. */
export const compareHierarchyOrder = (one: Placed, other: Placed) => placeOf(one) - placeOf(other) || byName(one, other)
