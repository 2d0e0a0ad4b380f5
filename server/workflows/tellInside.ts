import type { Changing } from '#server/core/feature.ts'

/** Whoever reaches only some lists of a space hears of these alone: by them they learn that what holds there has changed. */
export async function tellInside(spaces: string[], c: Changing) {
  if (!spaces.length) return
  const lists = await c.asSystem.list('List', { query: { space_id: [...new Set(spaces)] }, limit: 10_000 })
  for (const { id } of lists) await c.asSystem.renew('List', id)
}
