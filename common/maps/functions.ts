import { read } from '#common/core/functions.ts'
import type { Coordinates } from '#common/maps/locationText.ts'

const DAY_MS = 86_400_000

/** Where the pictures of a map come from, if this server has any, and whom the map has to name for them. */
export const getMapTiles = read<
  (input: Record<string, never>) => { address: string | null; attribution: { text: string; link: string } }
>({ isAccountWide: true, ttlMs: DAY_MS })

/** Finds the pin of a link that does not say where it is, as short ones do. */
export const resolveMapLocation = read<
  (input: { url: string }) => ({ status: 'resolved' } & Coordinates) | { status: 'unresolved' }
>({ isAccountWide: true, ttlMs: 600_000, staleIfError: false })
